#pragma once

#include "game/settings/PushOptionData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// What the server may tell this device while the game is closed, and what is heard while it is open.
class GameSettingWindow : public BaseWindow {
public:
    GameSettingWindow();

private:
    void preCloseCallback() override;

    PushOptions notices_;  // as the player wants them
};

}  // namespace korvalt
