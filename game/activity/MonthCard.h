#pragma once

#include "game/activity/ActivityWindow.h"

namespace korvalt {

// Sells the month card, and hands out the gems that it brings each day.
class MonthCard : public ActivityWindow {
public:
    MonthCard();

private:
    void refresh() override;

    int shownDays_ = 0;
};

}  // namespace korvalt
