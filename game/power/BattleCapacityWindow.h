#pragma once

#include <optional>

#include "game/power/PowerGrowWindow.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The player's power: a card of it that he can share, and a page that shows how to get more.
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
