/*
 * Runs a contest in which lords collect resources, with goals for each lord and a ranking for each
 * resource. Armies that come home add to the player's totals through countGathered, which also
 * books the finale that later calls rewardGatherer. Rankings aren't stored: gatherersOf builds
 * them anew for each question from the totals of players and the computed totals of neighbours.
 * Since follow clears the totals only when another contest starts, the result can still be read
 * after the end.
 */
#include "server/rules/activities/GatheringContest.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/Dates.h"
#include "protocol/activity.pb.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Items.h"
#include "server/rules/Mail.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Rankings.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Finale.h"

namespace korvalt::server {

namespace {

using pb::SseResource;
// The loops below run from the first to the last, so the resources must have consecutive numbers
// in the protocol.
constexpr int firstResource = SseResource::FOOD, lastResource = SseResource::GOLD;

// The row that the table has for a resource, and where it has several, for a rank.
Row rowOf(const char* table, int resource, int rank = 0) {
    const std::string& name = SseResource::Type_Name(static_cast<SseResource::Type>(resource));
    // Both ends of a span belong to it: a row with RankUp 2 and RankDown 5 serves the ranks 2 to
    // 5. The first row that fits wins, and an empty row comes back if none does.
    for (const Row row : tables().getAll(table))
        if (row.text("TargetType") == name && row.integer("RankUp") <= rank &&
            rank <= row.integer("RankDown"))
            return row;
    return {};
}

// Each contest begins anew.
void follow(Player& player) {
    // The date of the start tells one contest from another. While it stays the same the totals are
    // kept, and after the end they stay until a new contest runs.
    const int start = dateNumber(datesOf(player, ActivityId::GatheringContest).start);
    if (!isRunning(player, ActivityId::GatheringContest) || player.contest_day() == start) return;
    player.set_contest_day(start);
    player.clear_gathered();
    // Every resource gets its entry at once, because countGathered and take only look entries up.
    // Without one, a load would not be counted.
    for (int resource = firstResource; resource <= lastResource; ++resource)
        player.mutable_gathered()->add_res()->set_type(resource);
}

// Turns the start that older files hold as a time into the date that follow compares. Without
// this, follow would take a running contest for a new one and clear its totals. The old field is
// cleared, so this happens once.
void readOlderFile(Player& player) {
    if (!player.has_contest_start()) return;
    player.set_contest_day(dateNumber(player.contest_start()));
    player.clear_contest_start();
}

// A place in the ranking of one resource. The uid may belong to a player or to a neighbour.
struct Gatherer {
    std::string uid;
    std::int64_t total;
};

// Neighbours have no stored total. Theirs is worked out from their city's tile and the seconds of
// the contest, so it grows without any march. Any other uid must belong to a player, since at()
// fails for an unknown one.
std::int64_t totalOf(const std::string& uid, int resource, int seconds) {
    if (const auto home = homeOfNeighbour(uid))
        return gatheredByNeighbour(world().land(home->region).at(home->x, home->y), resource, seconds);
    const auto* gathered = find(world().players().at(uid).gathered().res(), resource);
    return gathered ? gathered->total() : 0;
}

// All who have brought home any of it, the best first. When the contest is over they stay as they are.
std::vector<Gatherer> gatherersOf(const Player& player, int resource) {
    const Span dates = datesOf(player, ActivityId::GatheringContest);
    // The time stops at the end of the contest, which keeps the computed totals of neighbours from
    // growing on. In a contest of five days this is 3,600 after an hour, and 432,000 at the end
    // and a week later. Before the start it is negative, and nobody is ranked.
    const auto seconds = static_cast<int>(std::min<std::int64_t>(player.now(), dates.end) - dates.start);
    std::vector<Gatherer> gatherers;
    if (seconds <= 0) return gatherers;
    for (const std::string& uid : lordsOf(player.region()))
        if (const auto total = totalOf(uid, resource, seconds); total > 0) gatherers.push_back({uid, total});
    // Stable, so lords with equal totals keep the order in which lordsOf names them.
    std::ranges::stable_sort(gatherers, std::greater(), &Gatherer::total);
    return gatherers;
}

// From 1; 0 for who has brought home nothing.
int rankOf(const Player& player, const std::vector<Gatherer>& gatherers) {
    const auto own = std::ranges::find(gatherers, player.uid(), &Gatherer::uid);
    return own == gatherers.end() ? 0 : static_cast<int>(own - gatherers.begin()) + 1;
}

// A resource that nobody has gathered is left out of the answer, so the client has to go by the
// type and not by the position.
void tellLeaders(Player& player, const pb::SceActivityDigResRankTop&, pb::SseActivityDigResRankTop& answer) {
    for (int resource = firstResource; resource <= lastResource; ++resource) {
        const auto gatherers = gatherersOf(player, resource);
        if (gatherers.empty()) continue;
        auto& leader = *answer.add_top();
        leader.set_type(resource);
        leader.set_name(lordOf(gatherers.front().uid).name);
    }
}

void tellRanking(Player& player, const pb::SceActivityDigResRank& request,
                 pb::SseActivityDigResRank& answer) {
    const auto gatherers = gatherersOf(player, request.type());
    // Ranks count from 1 and the list from 0. A rank of 0 would reach before the first entry, so
    // fill must not be called for a player without a rank.
    const auto fill = [&](pb::SseActivityDigResRank::RankItem& item, int rank) {
        const Gatherer& gatherer = gatherers[static_cast<std::size_t>(rank) - 1];
        const Alliance* alliance = allianceOf(gatherer.uid);
        item.set_name(lordOf(gatherer.uid).name);
        item.set_unionname(alliance ? alliance->name() : "");
        item.set_rank(rank);
        item.set_collect(gatherer.total);
    };
    // The page holds positions from first up to but not including end: 0 and 10 give the ranks 1
    // to 10.
    const auto [first, end] = pageOf(request, static_cast<int>(gatherers.size()));
    for (int rank = first + 1; rank <= end; ++rank) fill(*answer.add_rankitem(), rank);
    // The player's own rank is sent whether or not it is on the page, and left out if he has none.
    if (const int own = rankOf(player, gatherers)) fill(*answer.mutable_self(), own);
}

void take(Player& player, const pb::SceActivityDigResRewardTake& request,
          pb::SseActivityDigResRewardTake& answer) {
    requireRunning(player, ActivityId::GatheringContest);
    // The number of a goal picks two things at once: the column "Target0", "Target1" and so on
    // with the amount, and the reward at the same position.
    const int target = request.targetid();
    const Row targets = rowOf("WorldCollect", request.type());
    const auto rewards = rewardsOf(targets);
    auto* gathered = find(player.mutable_gathered()->mutable_res(), request.type());
    // The order matters: the entry must exist before its total is read, and the range is checked
    // before the number picks a reward. A resource without a row has no rewards, so each goal of
    // it is refused.
    require(gathered && target >= 0 && target < static_cast<int>(rewards.size()) &&
                gathered->total() >= targets.number("Target" + std::to_string(target)) &&
                std::ranges::count(gathered->rewardtake(), target) == 0,
            Refusal::Impossible);
    gathered->add_rewardtake(target);
    giveReward(player, itemOf(rewards[static_cast<std::size_t>(target)]));
    answer.set_subtype(target);
}

// May be called after each march, since awaitFinale ignores an activity that is already booked.
void awaitEnd(Player& player) {
    awaitFinale(player, ActivityId::GatheringContest,
                static_cast<int>(datesOf(player, ActivityId::GatheringContest).end));
}

}  // namespace

// Who brings home the most of each resource, in so many days.
const Feature feature([](Rules& rules) {
    rules.mend(readOlderFile);
    rules.always(follow);
    rules.on([](Player& player, const pb::SceActivityDigRes&, pb::SseActivityDigRes& answer) {
        answer = player.gathered();
    });
    rules.on(tellLeaders);
    rules.on(tellRanking);
    rules.on(take);
});

void countGathered(Player& player, const March& march) {
    if (!isRunning(player, ActivityId::GatheringContest)) return;
    // The contest may have begun since follow last ran for this player. The load would then be
    // added to the old totals and be cleared with them.
    follow(player);
    for (const auto& load : march.resource())
        if (auto* gathered = find(player.mutable_gathered()->mutable_res(), load.type()))
            gathered->set_total(gathered->total() + load.num());
    awaitEnd(player);
}

void rewardGatherer(Player& player) {
    // In another time zone it may end later than it seemed.
    if (isRunning(player, ActivityId::GatheringContest)) return awaitEnd(player);
    // In the order of the resource numbers from FOOD to GOLD, since the resource picks the name by
    // its distance from the first.
    constexpr const char* names[] = {"KV_Food", "KV_Wood", "KV_Stone", "KV_Iron", "KV_Gold"};
    for (int resource = firstResource; resource <= lastResource; ++resource) {
        const int rank = rankOf(player, gatherersOf(player, resource));
        // Each resource is ranked by itself, so a player can get up to five letters. Who has
        // gathered nothing has rank 0, which finds a reward only if a row's span includes 0.
        const Row reward = rowOf("CollectRankingReward", resource, rank);
        if (!reward) continue;
        auto& letter = writeText(player, pb::PB_Mail::SystemReward, "KV_LETTER_GATHERING");
        letter.mutable_text()->add_param()->set_dickey(names[resource - firstResource]);
        letter.mutable_text()->add_param()->set_text(std::to_string(rank));
        for (const Reward& thing : rewardsOf(reward)) *letter.add_item() = itemOf(thing);
        letter.set_take(false);
    }
}

}  // namespace korvalt::server
