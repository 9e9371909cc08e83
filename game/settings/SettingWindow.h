#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// Leads to all that players set to their liking: region, language, account, and the game itself.
class SettingWindow : public BaseWindow {
public:
    SettingWindow();

private:
    void showTexts();
    void closeGaps();  // of what this build's store doesn't offer
    void chooseRegion();
};

}  // namespace korvalt
