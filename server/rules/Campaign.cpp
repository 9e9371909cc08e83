/*
 * Lets a player fight the points of the campaign in the order of their table and claim a reward
 * for each chapter once. An attack is checked, charged in energy and fought; then losses, rewards
 * and stars are settled. The stars are kept in the player's drama, by chapter and fight point, and
 * takeReward reads them through isCleared. There, 0 stars stand for a lost fight as well as for
 * one not fought yet.
 */
#include "server/rules/Campaign.h"

#include <algorithm>

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Battle.h"
#include "server/rules/Energy.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/Marches.h"

namespace korvalt::server {

namespace {

using pb::PB_BattleProfile;

constexpr int expPerEnergy = 5;

int starsAt(const Player& player, const Row& point) {
    const auto* chapter = find(player.drama().chapter(), point.integer("ChapterId"));
    const auto* fought = chapter ? find(chapter->fightpoint(), point.integer("Id")) : nullptr;
    return fought ? fought->star() : 0;
}

// Notes defeats too, since the guide goes on after the first fight, whether it was won or not.
void note(Player& player, const Row& point, int stars) {
    // Finds the entry or adds one with this id, so a chapter or point is listed once however often
    // the player fights there.
    const auto entry = [](auto* list, int id) {
        auto* found = find(list, id);
        if (!found) (found = list->Add())->set_id(id);
        return found;
    };
    auto* chapter = entry(player.mutable_drama()->mutable_chapter(), point.integer("ChapterId"));
    auto* fought = entry(chapter->mutable_fightpoint(), point.integer("Id"));
    // A worse result doesn't lower the stars: 2 after 3 leaves 3. A first defeat leaves an entry
    // with 0.
    fought->set_star(std::max(fought->star(), stars));
}

void reward(Player& player, pb::SseGeneral::General& leader, const Row& point, PB_BattleProfile& battle) {
    for (const Reward& reward : rewardsOf(point)) *battle.add_reward() = itemOf(reward);
    giveRewards(player, point);
    // A fight that costs 2 energy brings the lord 10 experience.
    gainExp(player, point.integer("NeedEnergy") * expPerEnergy);
    teachAttacker(player, leader, point.integer("RewardExp"), battle);
}

void attack(Player& player, const pb::SceDramaAttack& request, pb::SseDramaAttack& answer) {
    const auto& points = tables().getAll("FightPoint");
    const Row point = points.find(request.fightpointid());
    // The point before is the row above, not the id minus one, so the order of the table decides
    // what opens next. The first row is open from the start.
    require(point && (point.index() == 0 || starsAt(player, points[point.index() - 1]) > 0),
            Refusal::Impossible);
    const Formation formation = formationOf(request.soilder());
    auto& leader = requireAtHome(player, request.general(), formation);
    // Paid before the outcome is known, so a defeat costs energy as well.
    payEnergy(player, point.integer("NeedEnergy"));

    PB_BattleProfile battle = fight(player, armyOf(player, leader, formation),
                                    guardOf(tables().get("FightPointNPC", point.integer("Monster"))));
    battle.mutable_info()->set_srcuid(player.uid());
    bury(player, battle.attacker());
    if (battle.info().attackerwin()) {
        reward(player, leader, point, battle);
        countDeed(player, Deed::CampaignFight);
    }
    note(player, point, battle.info().star());
    // The battle goes into the answer last, after reward has written the gains into it.
    answer.set_fightpoint(request.fightpointid());
    answer.set_star(battle.info().star());
    *answer.mutable_battle() = battle;
}

void takeReward(Player& player, const pb::SceDramaReward& request) {
    auto* chapter = find(player.mutable_drama()->mutable_chapter(), request.chapterid());
    // isCleared is also true for a chapter that no row names, so the player must have an entry of
    // his own, which note adds with the first fight.
    require(chapter && chapter->reward() == 0 && isCleared(player, request.chapterid()), Refusal::Impossible);
    chapter->set_reward(1);
    giveRewards(player, tables().get("Chapter", request.chapterid()));
}

}  // namespace

// Chapters of ten fights, one after the other, against guards who never leave their place.
const Feature feature([](Rules& rules) {
    rules.on(attack);
    rules.on(takeReward);
});

bool isCleared(const Player& player, int chapter) {
    const Table& points = tables().getAll("FightPoint");
    return std::ranges::all_of(points, [&](const Row& point) {
        return point.integer("ChapterId") != chapter || starsAt(player, point) > 0;
    });
}

}  // namespace korvalt::server
