#pragma once

#include "base/Reward.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// Sells the pack of the next VIP level.
class ActivityVipBuyWindow : public ActivityWindow {
public:
    ActivityVipBuyWindow();

private:
    void refresh() override;

    List<Reward> contents_;
};

}  // namespace korvalt
