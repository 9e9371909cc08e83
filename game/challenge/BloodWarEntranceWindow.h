#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// The way into the endless tower: the player's record, the best climbers, and what is to be won.
class BloodWarEntranceWindow : public BaseWindow {
public:
    BloodWarEntranceWindow();

private:
    void showRecord() const;
    void showRanking() const;
    void showRewards() const;

    const View page_;
};

// Opens what fits the state of the run: its entrance, or the tower itself.
Dialog& enterTower();

}  // namespace korvalt
