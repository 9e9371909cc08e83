/*
 * Keeps what the player has gathered and which goals he has taken, joined from the loaded state,
 * later updates and the answers to take(). It all lies in one map by resource, which is emptied
 * when another contest begins. goals() holds that map against the "WorldCollect" table, and
 * ready() counts what comes out. Leaders and rankings are asked for on their own and announced
 * through compared instead of changed.
 */
#include "game/activity/GatheringContest/CollectBigFightModel.h"

#include <algorithm>
#include <utility>

#include "game/activity/ActivityData.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

// What a table says about a resource.
std::vector<Row> rowsOf(const char* table, int resource) {
    // The tables write a resource as the name of its enum value, not as its number.
    const std::string& name = pb::SseResource::Type_Name(static_cast<pb::SseResource::Type>(resource));
    std::vector<Row> rows = DBCManager->getAll(table);
    std::erase_if(rows, [&](const Row& row) { return row.text("TargetType") != name; });
    return rows;
}

}  // namespace

GatheringContest::GatheringContest() : ToldActivity("CollectBigFightModel") {
    hold(Transport->on([this](const pb::SseActivityDigResUpdate& update) {
        join(update);
        changed.emit();
    }));
}

void GatheringContest::forgotten() {
    gathered_.clear();
    leaders_.Clear();
    rankings_.clear();
}

// Each contest begins with nothing.
void GatheringContest::followDates() {
    const std::int64_t end = ActivityData->endOf(ActivityId::GatheringContest);
    // exchange() stores the new end and returns the old one, so the map is emptied once for each
    // change of the dates.
    if (std::exchange(end_, end) != end) gathered_.clear();
}

// A message may leave out resources, and what was taken before.
template <class News>
void GatheringContest::join(const News& news) {
    // Must run before the new sums are written, or a later call would wipe them together with the
    // old. The check after it catches a contest that the dates do not show: if 200000 is known and
    // 150000 arrives, the sums and taken goals of all resources go.
    followDates();
    // Sums only grow, until the next contest begins.
    if (std::ranges::any_of(news.res(), [this](const auto& res) { return res.total() < total(res.type()); }))
        gathered_.clear();
    for (const auto& res : news.res()) {
        Gathered& own = gathered_[res.type()];
        // The sum is a total and replaces the old one, while the ids of taken goals are added to
        // those known.
        own.total = res.total();
        own.taken.insert(res.rewardtake().begin(), res.rewardtake().end());
    }
}

const GatheringContest::Gathered& GatheringContest::gathered(int resource) const {
    // Static, so that the returned reference stays valid. Looking up an unknown resource adds
    // nothing to the map.
    static const Gathered nothing;
    const auto known = gathered_.find(resource);
    return known == gathered_.end() ? nothing : known->second;
}

std::vector<GatheringGoal> GatheringContest::goals(int resource) const {
    const Gathered& own = gathered(resource);
    std::vector<GatheringGoal> goals;
    for (const Row& row : rowsOf("WorldCollect", resource))
        for (const Reward& reward : rewardsOf(row)) {
            // Counts on across the rows of the resource and also names the column of the amount:
            // the third reward has id 2 and reads "Target2".
            const int id = static_cast<int>(goals.size());
            const double amount = row.number("Target" + std::to_string(id));
            // Taken is checked first, because the sum still covers the amount after the reward has
            // been taken.
            const Goal state = own.taken.contains(id)                     ? Goal::Taken
                               : amount <= static_cast<double>(own.total) ? Goal::Ready
                                                                          : Goal::Ahead;
            goals.push_back({id, amount, reward, state});
        }
    return goals;
}

int GatheringContest::ready(int resource) const {
    return static_cast<int>(std::ranges::count(goals(resource), Goal::Ready, &GatheringGoal::state));
}

int GatheringContest::ready() const {
    int all = 0;
    for (const int resource : resources) all += ready(resource);
    return all;
}

bool GatheringContest::take(int resource, int goal) {
    pb::SceActivityDigResRewardTake request;
    request.set_type(resource);
    request.set_targetid(goal);
    // The resource is the key of the order, and MyGoal asks with the same key whether its buttons
    // are free.
    return orders.send(request, resource, [this, resource, goal] {
        // The dates may have changed before the answer came. Without this the next followDates()
        // would drop the goal entered here.
        followDates();
        gathered_[resource].taken.insert(goal);
        changed.emit();
        thank();
    });
}

std::vector<GatheringContest::Leader> GatheringContest::leaders() const {
    std::vector<Leader> leaders;
    for (const auto& told : leaders_.top()) leaders.push_back({told.type(), told.name()});
    for (const int resource : resources)
        if (std::ranges::count(leaders, resource, &Leader::id) == 0) leaders.push_back({resource});
    return leaders;
}

const pb::SseActivityDigResRank& GatheringContest::ranking(int resource) const {
    const auto known = rankings_.find(resource);
    // An empty message stands for a ranking not told yet, so callers need no check.
    return known == rankings_.end() ? pb::SseActivityDigResRank::default_instance() : known->second;
}

void GatheringContest::askForLeaders() {
    leadersAsked.ask(pb::SceActivityDigResRankTop(), [this](const pb::SseActivityDigResRankTop& leaders) {
        leaders_ = leaders;
        compared.emit();
    });
}

void GatheringContest::askForRanking(int resource) {
    pb::SceActivityDigResRank request;
    request.set_type(resource);
    request.set_length(places);
    // An answer about another resource must not count as one about this, so a change of resource
    // forgets it. Asking for the same one again keeps it.
    if (std::exchange(asked_, resource) != resource) rankingAsked.forget();
    rankingAsked.ask(request, [this, resource](const pb::SseActivityDigResRank& ranking) {
        rankings_[resource] = ranking;
        compared.emit();
    });
}

std::vector<Row> GatheringContest::rankRewards(int resource) {
    return rowsOf("CollectRankingReward", resource);
}

}  // namespace korvalt
