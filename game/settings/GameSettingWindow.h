#pragma once

#include "game/settings/PushOptionData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// Switches for the notices that the server may send while the game is closed, and for music and sounds.
class GameSettingWindow : public BaseWindow {
public:
    GameSettingWindow();

private:
    void preCloseCallback() override;

    PushOptions notices_;  // as the switches stand now
};

}  // namespace korvalt
