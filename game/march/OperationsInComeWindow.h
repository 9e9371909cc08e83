#pragma once

#include "state/BattleData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The enemies who come to the player. For gems he learns who their soldiers are.
class OperationsInComeWindow : public BaseWindow {
public:
    OperationsInComeWindow();

private:
    void initPage(View page, int tab) override;
    void refresh();

    List<IncomingMarch> enemies_;
};

}  // namespace korvalt
