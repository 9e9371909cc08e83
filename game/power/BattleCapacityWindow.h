#pragma once

#include <optional>

#include "game/power/PowerGrowWindow.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The player's power: the card that he can share, and the ways to more of it.
class BattleCapacityWindow : public BaseWindow {
public:
    BattleCapacityWindow();

private:
    enum Tab { Card = 1, Growth };

    void initPage(View page, int tab) override;
    void refresh() const;

    View page_;
    std::optional<PowerGrowWindow> growth_;
};

}  // namespace korvalt
