#include "game/activity/GatheringContest/CollectBigFightModel.h"

#include <algorithm>
#include <utility>

#include "protocol/player.pb.h"

namespace korvalt {
namespace {

// What a table says about a resource.
std::vector<Row> rowsOf(const char* table, int resource) {
    const std::string& name = pb::SseResource::Type_Name(static_cast<pb::SseResource::Type>(resource));
    std::vector<Row> rows = DBCManager->getAll(table);
    std::erase_if(rows, [&](const Row& row) { return row.text("TargetType") != name; });
    return rows;
}

using Gathered = pb::SseActivityDigRes;

Gathered::Res& gatheredIn(Gathered& all, int resource) {
    const auto known = std::ranges::find(*all.mutable_res(), resource, &Gathered::Res::type);
    if (known != all.mutable_res()->end()) return *known;
    Gathered::Res& gathered = *all.add_res();
    gathered.set_type(resource);
    return gathered;
}

void markTaken(Gathered::Res& gathered, int goal) {
    if (std::ranges::count(gathered.rewardtake(), goal) == 0) gathered.add_rewardtake(goal);
}

}  // namespace

GatheringContest::GatheringContest() : ToldActivity("CollectBigFightModel") {
    hold(Transport->on([this](const pb::SseActivityDigResUpdate& update) { this->update(update); }));
}

void GatheringContest::forgotten() {
    leaders_.Clear();
    rankings_.clear();
}

// The update holds only the resources that have changed, and perhaps not what was taken before.
void GatheringContest::update(const pb::SseActivityDigResUpdate& update) {
    State all = state();
    for (const auto& changed : update.res()) {
        State::Res& gathered = gatheredIn(all, changed.type());
        if (changed.total() < gathered.total()) gathered.clear_rewardtake();  // a new contest has begun
        gathered.set_total(changed.total());
        for (const int goal : changed.rewardtake()) markTaken(gathered, goal);
    }
    hear(all);
}

const pb::SseActivityDigRes::Res& GatheringContest::gathered(int resource) const {
    const auto known = std::ranges::find(state().res(), resource, &State::Res::type);
    return known == state().res().end() ? State::Res::default_instance() : *known;
}

std::int64_t GatheringContest::total(int resource) const { return gathered(resource).total(); }

std::vector<GatheringGoal> GatheringContest::goals(int resource) const {
    const auto& own = gathered(resource);
    std::vector<GatheringGoal> goals;
    for (const Row& row : rowsOf("WorldCollect", resource))
        for (const Reward& reward : rewardsOf(row)) {
            const int id = static_cast<int>(goals.size());
            const double amount = row.number("Target" + std::to_string(id));
            const Goal state = std::ranges::count(own.rewardtake(), id) > 0 ? Goal::Taken
                               : amount <= static_cast<double>(own.total()) ? Goal::Ready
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
    return orders.send(request, resource, [this, resource, goal] {
        change([&](State& all) { markTaken(gatheredIn(all, resource), goal); });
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
