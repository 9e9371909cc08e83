#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// What the fragments of the daily chests buy, and the way to the chests.
class ActivitiesLotteryWindow : public ActivityWindow {
public:
    ActivitiesLotteryWindow();

private:
    void showChests() const;
    void refresh() override;

    List<Row> offers_;
};

}  // namespace korvalt
