#include <algorithm>

#include "base/Dates.h"
#include "server/Chance.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

using pb::SseActivityGemRock;

constexpr int reels = 3, days = 4;
constexpr int notSpun = -1;
constexpr int leastGems = 50;  // even for a player who has missed all days

// Each run has a machine of its own. Clients hide one that began long ago.
void follow(Player& player) {
    constexpr int longAgo = 2000'01'01;
    const int start = isRunning(player, ActivityId::SlotMachine)
                          ? dateNumber(datesOf(player, ActivityId::SlotMachine).start)
                          : longAgo;
    if (player.slot_machine().startdate() == start) return;
    SseActivityGemRock machine;
    machine.set_first(notSpun);
    machine.set_second(notSpun);
    machine.set_third(notSpun);
    machine.set_startdate(start);
    *player.mutable_slot_machine() = machine;
}

// The day of the activity, from 1.
int today(const Player& player) {
    const int day = 1 + daysBetween(player.slot_machine().startdate(), dateOf(player));
    require(day <= days, Refusal::ActivityOver);
    return day;
}

void pull(Player& player, const pb::SceActivityGemRockStart&, pb::SseActivityGemRockStart& answer) {
    requireRunning(player, ActivityId::SlotMachine);
    auto& machine = *player.mutable_slot_machine();
    const int day = today(player), digit = roll(player, 10);
    const int spun = day == 1 ? machine.first() : day == 2 ? machine.second() : machine.third();
    require(day <= reels && spun == notSpun, Refusal::Impossible);
    day == 1 ? machine.set_first(digit) : day == 2 ? machine.set_second(digit) : machine.set_third(digit);
    machine.set_lastrockdate(dateOf(player));
    answer.set_day(day);
    answer.set_value(digit);
}

void take(Player& player, const pb::SceActivityGemRockTake&, pb::SseActivityGemRockTake& answer) {
    requireRunning(player, ActivityId::SlotMachine);
    auto& machine = *player.mutable_slot_machine();
    require((today(player) == days || machine.third() != notSpun) && !machine.btake(), Refusal::Impossible);
    machine.set_btake(true);
    int gems = 0;
    for (const int digit : {machine.first(), machine.second(), machine.third()})
        gems = gems * 10 + std::max(digit, 0);
    answer.set_gem(std::max(gems, leastGems));
    payGems(player, -answer.gem());
}

}  // namespace

// Each day for three days, a reel shows a digit. In the end, the player gets the number of gems that the
// digits make.
const Feature feature([](Rules& rules) {
    rules.always(follow);
    rules.on([](Player& player, const pb::SceActivityGemRockLoad&, pb::SseActivityGemRock& answer) {
        answer = player.slot_machine();
    });
    rules.on(pull);
    rules.on(take);
});

}  // namespace korvalt::server
