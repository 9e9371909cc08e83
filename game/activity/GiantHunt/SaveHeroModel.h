#pragma once

#include <functional>
#include <vector>

#include "game/activity/TimedActivity.h"
#include "protocol/world.pb.h"
#include "state/WorldData.h"

namespace korvalt {

// The stone giant, whom all lords of the region attack in the evening: how he is, and who is best.
class GiantHunt : public TimedActivity {
public:
    GiantHunt();

    // Whether these are his hours.
    static bool isActivity();
    bool isFlash() const override { return isActivity() && !isSeenToday(); }
    // The window opens once the ranking is here.
    bool delayOpenCallback(const std::function<void()>& open) override;

    using Rank = pb::SseWorldBossRankList::Rank;
    const std::vector<Rank>& best() const { return best_; }
    // The player's own; both are 0 before he has attacked.
    int selfRank() const { return rank_; }
    int selfScore() const { return score_; }

    // Asks how the giant on that tile is.
    void load(Tile tile);
    struct Boss {
        Row row;
        int hp = 0;
        Tile tile;
    };
    // The giant of whom the server has told last.
    const Boss& boss() const { return boss_; }
    Signal<> met;

    // Asks where he stands; the answer is SseWorldBossLocate.
    static void locate();

    void restoreOriginal();

private:
    void rank(const pb::SseWorldBossRankList& answer);
    void meet(const pb::SseWorldBossLoad& answer);

    std::vector<Rank> best_;
    int rank_ = 0, score_ = 0;
    Tile asked_;
    Boss boss_;
    std::function<void()> opening_;
    Subscription patience_;
};

inline ActivityModule<GiantHunt> SaveHeroModel;

}  // namespace korvalt
