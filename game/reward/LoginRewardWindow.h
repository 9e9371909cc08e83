#pragma once

#include "base/Table.h"
#include "state/DailyData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// What waits for the player each day: chests, gifts for coming on days in a row, and above them one for
// buying gems.
class LoginRewardWindow : public BaseWindow {
public:
    enum Tab { Chests = 1, Days };

    LoginRewardWindow();

private:
    void initPage(View page, int tab) override;
    void openedCallback() override { DailyData->sync(); }

    void refresh();
    void refreshChests();
    void refreshDays();
    void refreshPayReward();

    List<DailyChest> chests_;
    List<Row> days_;
    View payReward_;
};

}  // namespace korvalt
