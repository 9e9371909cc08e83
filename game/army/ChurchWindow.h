#pragma once

#include <optional>

#include "game/army/HealPanel.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// Where the wounded are healed. No building of the city stands for it.
class ChurchWindow : public BaseWindow {
public:
    ChurchWindow();

private:
    void initPage(View page, int tab) override;
    void showBadge();

    std::optional<HealPanel> healing_;
};

}  // namespace korvalt
