#pragma once

#include "game/challenge/PvpData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The best fighters of the arena. A tap on one tells more about him.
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
