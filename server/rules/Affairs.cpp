/*
 * Keeps the daily affairs of a player in his SseMission: it draws an offer, lets him take one
 * affair, counts his deeds towards it and rewards him. Requests come in through the functions that
 * `feature` registers, and progress comes from countDeed(), which other rules call. The steps hang
 * on curaffairid, which is noAffair while nothing is accepted, and on rewardcount, which closes
 * the round when it reaches the daily limit. A function may change the state before it refuses,
 * since a refusal undoes everything.
 */
#include "server/rules/Affairs.h"

#include <algorithm>
#include <vector>

#include "base/GameData.h"
#include "server/Chance.h"
#include "server/Tables.h"
#include "server/rules/Alliances.h"
#include "server/rules/Buildings.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"

namespace korvalt::server {

namespace {

using pb::SseCity;

constexpr int noAffair = 0;

// For noAffair this gives a row that counts as false, by which speedUp() and complete() notice
// that nothing is accepted.
Row rowOf(int affair) { return tables().get("DailyAffairs", affair); }
// 302 gives 2, Deed::Building. noAffair gives 0, which is no deed, so it never equals one that is
// counted or offered.
Deed deedOf(int affair) { return Deed{affair % 100}; }

bool canDo(const Player& player, Deed deed) {
    const int lord = player.user().level();
    const auto stands = [&](SseCity::Type building) { return levelOf(player, building) > 0; };
    switch (deed) {
        case Deed::Training:
            return stands(SseCity::Barrack1) || stands(SseCity::Barrack2);
        case Deed::Research:
            return stands(SseCity::Academy);
        case Deed::Gathering:
            return lord >= GameDataWorldMap::unlocklevel;
        case Deed::ArenaFight:
            return lord >= GameDataArena::unlocklevel;
        case Deed::AllianceHelp:
            return allianceOf(player.uid()) != nullptr;
        case Deed::Healing:
            return stands(SseCity::Forge);
        case Deed::TowerFloor:
            return lord >= GameDataTower::unlocklevel;
        // Building, campaign fights and recruiting are open to everybody.
        default:
            return true;
    }
}

// The affairs for the level of his castle: those of the highest "CastleLevel" that it has reached.
std::vector<int> possibleAffairs(const Player& player) {
    const int castle = levelOf(player, SseCity::Castle);
    std::vector<int> affairs;
    int begins = 0;
    for (const Row row : tables().getAll("DailyAffairs")) {
        const int level = row.integer("CastleLevel"), affair = row.integer("Id");
        if (level > castle) continue;
        // Relies on rows in ascending order of level. With levels 1, 10 and 20 and a castle of 12,
        // the rows of 1 are collected, dropped at the first row of 10, and those of 20 are
        // skipped. A lower level after a higher one would be mixed in.
        if (level > begins) affairs.clear();
        begins = std::max(begins, level);
        if (canDo(player, deedOf(affair))) affairs.push_back(affair);
    }
    return affairs;
}

bool isOffered(const pb::SseMission& tasks, int affair) {
    return std::ranges::any_of(tasks.affair(),
                               [=](const auto& offered) { return offered.affairid() == affair; });
}

// Offers random affairs, but prefers those that weren't on offer until now. Returns whether there was one of
// these.
bool offer(Player& player) {
    pb::SseMission& tasks = *player.mutable_mission();
    std::vector<int> affairs = possibleAffairs(player);
    // After a paid refresh the accepted affair goes on, so its kind isn't offered a second time.
    std::erase_if(affairs, [&](int affair) { return deedOf(affair) == deedOf(tasks.curaffairid()); });
    // Shuffles from the end: each round draws one of the first `left` affairs and puts it in the
    // last of these places.
    for (size_t left = affairs.size(); left > 1; --left)
        std::swap(affairs[left - 1], affairs[static_cast<size_t>(roll(player, static_cast<int>(left)))]);
    // Has to come before clear_affair(), as it compares with the old offer. The new ones move to
    // the front in their shuffled order, so the cut below drops old ones first.
    const auto others =
        std::ranges::stable_partition(affairs, [&](int affair) { return !isOffered(tasks, affair); });
    const bool hasNew = others.begin() != affairs.begin();
    affairs.resize(std::min<size_t>(affairs.size(), GameDataMission::refreshnum));
    tasks.clear_affair();
    for (const int affair : affairs) tasks.add_affair()->set_affairid(affair);
    return hasNew;
}

// The first offer of a day is free. If its answer got lost and the client asks again, it changes nothing.
void refresh(Player& player, const pb::SceMissionRefreshAffair& request) {
    const int today = dateOf(player);
    if (request.usegem()) {
        // When nothing new can be offered, the refusal also brings back the old offer, and no gems
        // are spent.
        require(offer(player), Refusal::Affairs);
        payGems(player, GameDataMission::refreshcost);
    } else if (player.mission().refreshdate() != today) {
        // The free offer counts even if it holds nothing new, so the result is ignored.
        offer(player);
        player.mutable_mission()->set_refreshdate(today);
    }
}

void accept(Player& player, const pb::SceMissionAcceptAffair& request) {
    pb::SseMission& tasks = *player.mutable_mission();
    require(tasks.curaffairid() == noAffair && tasks.rewardcount() < GameDataMission::dayreward &&
                isOffered(tasks, request.id()),
            Refusal::Impossible);
    auto& offered = *tasks.mutable_affair();
    // isOffered() has made sure that find() succeeds; erasing the end would be undefined.
    offered.erase(std::ranges::find(offered, request.id(), &pb::SseMission::Affair::affairid));
    tasks.set_curaffairid(request.id());
    tasks.set_curaffairprogress(0);
}

void end(pb::SseMission& tasks) {
    tasks.set_curaffairid(noAffair);
    tasks.set_curaffairprogress(0);
}

// The affair is on offer again, as the first one.
void giveUp(Player& player, const pb::SceMissionGiveUpAffair& request) {
    pb::SseMission& tasks = *player.mutable_mission();
    // Without the first condition, a request with id 0 would match when nothing is accepted, and 0
    // would be put on offer.
    require(request.id() != noAffair && tasks.curaffairid() == request.id(), Refusal::Impossible);
    end(tasks);
    tasks.add_affair()->set_affairid(request.id());
    // Brings the last to the front: 101, 106, 102 becomes 102, 101, 106.
    std::rotate(tasks.mutable_affair()->begin(), tasks.mutable_affair()->end() - 1,
                tasks.mutable_affair()->end());
}

bool isDone(const pb::SseMission& tasks) {
    return tasks.curaffairprogress() >= rowOf(tasks.curaffairid()).integer("Num");
}

void speedUp(Player& player, const pb::SceMissionSpeedAffair&, pb::SseMissionSpeedAffair& answer) {
    pb::SseMission& tasks = *player.mutable_mission();
    const Row affair = rowOf(tasks.curaffairid());
    // An affair that is done can't be paid for again. The reward still has to be fetched with
    // complete().
    require(affair && !isDone(tasks), Refusal::Impossible);
    payGems(player, affair.integer("Price"));
    tasks.set_curaffairprogress(affair.integer("Num"));
    answer.set_id(tasks.curaffairid());
}

// When no affair is left on offer, there is a new offer, until the player has had his rewards of the day.
void complete(Player& player, const pb::SceMissionCompleteAffair&, pb::SseMissionCompleteAffair& answer) {
    pb::SseMission& tasks = *player.mutable_mission();
    const Row affair = rowOf(tasks.curaffairid());
    require(affair && isDone(tasks), Refusal::Impossible);
    // Must be read before end() clears it.
    answer.set_id(tasks.curaffairid());
    end(tasks);
    tasks.set_rewardcount(tasks.rewardcount() + 1);
    // Since end() has run, the kind that was just finished may be offered again. The count already
    // includes this affair, so the last one of the day brings no new offer.
    if (tasks.affair().empty() && tasks.rewardcount() < GameDataMission::dayreward) offer(player);
    giveRewards(player, affair);
}

void reset(Player& player, const pb::SceMissionResetAffair&) {
    pb::SseMission& tasks = *player.mutable_mission();
    // Only a finished round can be reset, so no rewards that are still open get lost.
    require(tasks.rewardcount() >= GameDataMission::dayreward, Refusal::Impossible);
    require(tasks.resetcount() < vipRow(player).integer("ResetDailyTimes"), Refusal::Vip);
    tasks.set_resetcount(tasks.resetcount() + 1);
    tasks.set_rewardcount(0);
    offer(player);
}

}  // namespace

// Daily affairs: some are on offer, one at a time is accepted, and so many a day are rewarded.
const Feature feature([](Rules& rules) {
    // on() learns from the type of the second parameter which request a function handles.
    rules.on(refresh);
    rules.on(accept);
    rules.on(giveUp);
    rules.on(speedUp);
    rules.on(complete);
    rules.on(reset);
});

void countDeed(Player& player, Deed deed, int times) {
    // These counters hear of the deed whether or not an affair asks for it.
    for (const CountedDeed& counted : DeedCounter::all())
        if (counted.deed == deed) counted.count(player, times);
    pb::SseMission& tasks = *player.mutable_mission();
    if (deedOf(tasks.curaffairid()) != deed) return;
    const int needed = rowOf(tasks.curaffairid()).integer("Num");
    // Never goes beyond what is needed: with 2 needed and 1 done, 5 more give 2.
    tasks.set_curaffairprogress(std::min(needed, tasks.curaffairprogress() + times));
}

}  // namespace korvalt::server
