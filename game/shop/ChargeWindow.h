/*
 * Declares the gem shop, whose single refresh() redraws packages, VIP state and reward after any
 * watched change.
 */
#pragma once

#include "net/PlatformBase.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Sells gems for money.
class ChargeWindow : public BaseWindow {
public:
    ChargeWindow();

private:
    void initPage(View page, int tab) override;
    void refresh();
    void showReward();

    List<PayPackage> packages_;
};

}  // namespace korvalt
