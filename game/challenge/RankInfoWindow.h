#pragma once

#include <string>

#include "game/challenge/PvpData.h"
#include "ui/Dialog.h"

namespace korvalt {

// What others may know of somebody who fights in the arena, and a button to attack him.
class RankInfoWindow : public Dialog {
public:
    explicit RankInfoWindow(std::string uid);

private:
    void openedCallback() override;
    void refresh();
    void showLord(const FighterProfile& profile) const;
    void showArmy(const FighterProfile& profile) const;

    const std::string uid_;
};

}  // namespace korvalt
