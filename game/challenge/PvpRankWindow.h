#pragma once

#include "game/challenge/PvpData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The best of the arena, each of whom can be looked at.
class PvpRankWindow : public BaseWindow {
public:
    PvpRankWindow();

private:
    void initPage(View page, int tab) override;
    void openedCallback() override;
    void refresh();

    List<Fighter> best_;
};

}  // namespace korvalt
