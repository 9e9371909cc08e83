/*
 * Pays a new lord gems for reaching goals within a limited time. When he begins he gets a
 * deadline, and until then notice compares his progress with each row and puts the ids of reached
 * goals into canaward. Taking a reward moves the id from canaward to awarded and gives the gems.
 * The two lists together are the memory of what was reached, so progress that drops later takes
 * nothing back.
 */
#include <algorithm>
#include <string>

#include "server/rules/Alliances.h"
#include "server/rules/Buildings.h"
#include "server/rules/Campaign.h"
#include "server/rules/activities/Goals.h"

namespace korvalt::server {

namespace {

// In seconds: 14 * 86,400 = 1,209,600, counted from the moment the lord begins.
constexpr int lastsFor = 14 * 86'400;

int clearedChapters(const Player& player) {
    return static_cast<int>(std::ranges::count_if(
        player.drama().chapter(), [&](const auto& chapter) { return isCleared(player, chapter.id()); }));
}

int trainedSoldiers(const Player& player) {
    int trained = 0;
    for (const auto& soldiers : player.soilder().called()) trained += soldiers.num();
    return trained;
}

// How far the lord is with a kind of deed.
int reached(const Player& player, const std::string& deed) {
    // A deed that isn't named here counts as 0, so a row that asks for 1 or more of it stays out
    // of reach.
    if (deed == "Castle") return levelOf(player, pb::SseCity::Castle);
    if (deed == "Chapters") return clearedChapters(player);
    if (deed == "Soldiers") return trainedSoldiers(player);
    if (deed == "ResourcePoint") return player.mission().attackresmax();
    // Being in an alliance counts as 1, so that it can be compared with "DeedNum" like the other
    // deeds.
    if (deed == "Alliance") return allianceOf(player.uid()) ? 1 : 0;
    if (deed == "Tower") return player.tower().toplevel();
    if (deed == "Arena") return player.arena_wins();
    return 0;
}

void begin(Player& player, pb::SseNewUserMission& deeds) { deeds.set_expiretime(player.now() + lastsFor); }

// What is done stays done, also when the lord leaves his alliance again.
void notice(Player& player) {
    auto& deeds = *player.mutable_first_deeds();
    if (player.now() >= deeds.expiretime()) return;
    for (const Row row : tables().getAll("LimitFight")) {
        const int id = row.integer("Id");
        // Both lists have to be searched. With canaward alone, a reward that was taken would be
        // offered again at the next call.
        const bool isKnown =
            std::ranges::count(deeds.awarded(), id) > 0 || std::ranges::count(deeds.canaward(), id) > 0;
        if (!isKnown && reached(player, row.text("Deed")) >= row.integer("DeedNum")) deeds.add_canaward(id);
    }
}

bool isReady(Player& player, const Row& goal) {
    // The deadline holds for taking too: a goal that was reached in time but not claimed is lost
    // after it.
    require(player.now() < player.first_deeds().expiretime(), Refusal::ActivityOver);
    return std::ranges::count(player.first_deeds().canaward(), goal.integer("Id")) > 0;
}
// Call this only after isReady has said yes. It erases the id that it finds in canaward, and
// erasing where nothing was found is undefined.
void markTaken(Player& player, const Row& goal) {
    auto& deeds = *player.mutable_first_deeds();
    auto& open = *deeds.mutable_canaward();
    open.erase(std::ranges::find(open, goal.integer("Id")));
    deeds.add_awarded(goal.integer("Id"));
    giveReward(player, RewardType::Gem, "", goal.integer("GemNum"));
}

}  // namespace

// Gems for the first deeds of a new lord: the rows of "LimitFight".
const Feature feature([](Rules& rules) {
    rules.begin(begin);
    addGoals<pb::SceNewUserMissionTake>(rules, "LimitFight", isReady, markTaken);
    rules.always(notice);
});

}  // namespace korvalt::server
