/*
 * Serves one cake on each day of the activity, which brings a player resources worth two hours of
 * his city's production. The follow rule keeps the current day in his record, and a request is
 * checked against that day and the list of cakes already taken. When the activity isn't running,
 * the record is cleared, so the next one begins with an empty list.
 */
#include <algorithm>
#include <vector>

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Buildings.h"
#include "server/rules/Items.h"
#include "server/rules/Resources.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

using pb::SseResource;

constexpr int beforeFirst = 10'000;  // the first cake is 10001

std::vector<SseResource::Type> servedBy(const Row& cake) {
    switch (cake.integer("EffcetResStyle")) {
        case 1:
            return {SseResource::WOOD};
        case 2:
            return {SseResource::STONE};
        case 3:
            return {SseResource::IRON};
        case 4:
            return {SseResource::FOOD};
        default:
            // Any other style serves all five resources. Gold comes only with these cakes, as no
            // single style stands for it.
            return {SseResource::WOOD, SseResource::STONE, SseResource::IRON, SseResource::FOOD,
                    SseResource::GOLD};
    }
}

// What the city produces of a resource in two hours. If it doesn't produce any yet, it gets as much as one
// field would bring.
std::int64_t helping(const Player& player, SseResource::Type resource) {
    constexpr int seconds = 2 * 3600;
    const auto& stored = *find(player.resource().res(), resource);
    const double field = tables().get("Castle", levelOf(player, pb::SseCity::Castle)).number("Produce");
    // The stored speed is in ten-thousandths per second: 20000 means 2 a second, or 14400 in two
    // hours. If the castle's row gives 3 for a field, that is more, and the result is 21600.
    return static_cast<std::int64_t>(seconds * std::max(stored.fspeed() / 10'000.0, field));
}

void follow(Player& player) {
    if (const int day = dayOf(player, ActivityId::MoonSupper); day > 0)
        player.mutable_cakes()->set_day(day);
    else
        player.clear_cakes();
}

void take(Player& player, const pb::SceActivityMidAutumnTake& request) {
    requireRunning(player, ActivityId::MoonSupper);
    auto& cakes = *player.mutable_cakes();
    const Row cake = tables().get("Mooncake", request.id());
    // On day 3 only cake 10003 passes. A cake that was missed can't be taken on a later day, nor
    // one of a coming day ahead of time.
    require(cake && request.id() == beforeFirst + cakes.day() &&
                std::ranges::count(cakes.takes(), request.id()) == 0,
            Refusal::Impossible);
    cakes.add_takes(request.id());
    for (const SseResource::Type resource : servedBy(cake)) {
        require(hasRoom(player, resource), Refusal::Impossible);
        gain(player, resource, helping(player, resource));
    }
}

}  // namespace

// A cake on each evening of the moon supper.
const Feature feature([](Rules& rules) {
    rules.always(follow);
    rules.on([](Player& player, const pb::SceActivityMidAutumn&, pb::SseActivityMidAutumn& answer) {
        requireRunning(player, ActivityId::MoonSupper);
        answer = player.cakes();
    });
    rules.on(take);
});

}  // namespace korvalt::server
