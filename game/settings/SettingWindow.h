#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// Leads to everything that players can choose: region, language, account, sounds and notices.
class SettingWindow : public BaseWindow {
public:
    SettingWindow();

private:
    void showTexts();
    void chooseRegion();
};

}  // namespace korvalt
