#pragma once

#include <array>
#include <memory>

#include "game/rank/RankPanel.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// How the player compares with others: a ranking under each tab.
class RankWindow : public BaseWindow {
public:
    RankWindow();

private:
    void initPage(View page, int tab) override;

    std::array<std::unique_ptr<RankPanel>, 4> panels_;
};

}  // namespace korvalt
