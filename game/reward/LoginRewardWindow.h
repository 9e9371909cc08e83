#pragma once

#include "base/Table.h"
#include "state/DailyData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The gifts of each day: chests, and gifts for logging in on several days in a row, with one for buying gems
// above them.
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
