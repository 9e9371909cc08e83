#pragma once

#include <optional>

#include "game/lord/RoleSkillWindow.h"
#include "game/star/StarWindow.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The player as a lord: his name, level and title, his skills, and his star map.
class PlayerInfoWindow : public BaseWindow {
public:
    enum Tab { Role = 1, Skills, Stars };

    PlayerInfoWindow();

private:
    void initPage(View page, int tab) override;

    void refresh();
    void showLord();
    void showTitle();
    void upgradeTitle();
    void showPrestige();
    void showEnergy();

    View role_;
    std::optional<RoleSkillWindow> skills_;
    std::optional<StarWindow> stars_;
};

}  // namespace korvalt
