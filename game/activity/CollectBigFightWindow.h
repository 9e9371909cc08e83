#pragma once

#include <memory>

#include "game/activity/ActivityWindow.h"
#include "game/activity/CollectBigFight.h"
#include "game/activity/MyGoal.h"

namespace korvalt {

// The gathering contest: who leads, and the player's own goals.
class CollectBigFightWindow : public ActivityWindow {
public:
    CollectBigFightWindow();

private:
    enum Tab { Leaders = 1, Goals };

    void initPage(View page, int tab) override;
    void refresh() override;

    std::unique_ptr<CollectBigFight> leaders_;
    std::unique_ptr<MyGoal> goals_;
};

}  // namespace korvalt
