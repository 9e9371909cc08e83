#pragma once

#include "game/challenge/PvpData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The arena: where the player stands, how often he may fight, and against whom.
class PvpWindow : public BaseWindow {
public:
    PvpWindow();

private:
    void initPage(View page, int tab) override;
    void openedCallback() override;
    void refresh();
    void showStanding() const;
    void showTimes() const;
    void showRivals();
    void offerChallenge();
};

}  // namespace korvalt
