#pragma once

#include "game/activity/DrawWindow.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// What may be in a magic box, and how many are left today.
class MagicTreasureWindow : public DrawWindow {
public:
    MagicTreasureWindow();

private:
    void refresh() override;
    void buy();
};

// What magic points buy.
class ExRewardWindow : public Dialog {
public:
    ExRewardWindow();

private:
    void refresh();
};

}  // namespace korvalt
