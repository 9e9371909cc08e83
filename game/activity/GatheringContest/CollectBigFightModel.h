#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/Reward.h"
#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// An amount of a resource to bring home, and what that brings.
struct GatheringGoal {
    int id = 0;  // its place among those of the resource, from 0
    double amount = 0;
    Reward reward = {};
    Goal state = Goal::Ahead;
};

// Who brings home the most of each resource. Resources have the numbers of cityResOf().
class GatheringContest : public ToldActivity<pb::SseActivityDigRes> {
public:
    GatheringContest();

    static constexpr std::array resources{1, 2, 3, 4, 5};

    // While a reward waits, and until it has been looked at today.
    bool isFlash() const override { return ready() > 0 || !isSeenToday(); }
    void load() override { ask(pb::SceActivityDigRes()); }

    // What the player has brought home.
    std::int64_t total(int resource) const { return gathered(resource).total; }
    std::vector<GatheringGoal> goals(int resource) const;
    // How many rewards wait for him.
    int ready(int resource) const;
    int ready() const;
    bool take(int resource, int goal);

    struct Leader {
        int id = 0;  // the resource
        std::string name = {};
    };
    // The leader of each resource. Resources that have one come first.
    std::vector<Leader> leaders() const;
    void askForLeaders();
    Question leadersAsked;

    static constexpr int places = 10;
    // The best of a resource, and the player himself.
    const pb::SseActivityDigResRank& ranking(int resource) const;
    void askForRanking(int resource);
    Question rankingAsked;  // of the resource asked for last
    // What the best get: rows of "CollectRankingReward".
    static std::vector<Row> rankRewards(int resource);

    // Emitted when the server has told who leads, or a ranking.
    Signal<> compared;

private:
    struct Gathered {
        std::int64_t total = 0;
        std::set<int> taken;  // ids of goals
    };

    void told() override { join(state()); }
    void forgotten() override;
    void followDates();
    template <class News>
    void join(const News& news);
    const Gathered& gathered(int resource) const;

    std::map<int, Gathered> gathered_;
    std::int64_t end_ = 0;  // of the contest in which that was gathered
    int asked_ = 0;         // the resource whose ranking was asked for last
    pb::SseActivityDigResRankTop leaders_;
    std::map<int, pb::SseActivityDigResRank> rankings_;
};

inline ActivityModule<GatheringContest> CollectBigFightModel;

}  // namespace korvalt
