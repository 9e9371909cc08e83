#pragma once

#include <memory>

#include "base/Watcher.h"
#include "game/activity/GatheringContest/CollectBigFightModel.h"
#include "game/activity/GatheringContest/RankList.h"
#include "ui/List.h"

namespace korvalt {

// Who has brought home the most of each resource. A tap slides in the ranking of one.
class CollectBigFight : Watcher {
public:
    explicit CollectBigFight(const View& page);

private:
    void refresh();
    void showRanking(int resource);

    const View page_;
    const List<GatheringContest::Leader> leaders_;
    std::unique_ptr<RankList> ranking_;
};

}  // namespace korvalt
