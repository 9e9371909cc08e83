#pragma once

#include <optional>

#include "game/battle/ToldBattle.h"
#include "ui/Dialog.h"

namespace korvalt {

// The result of a battle has opened.
inline constexpr Event<> battleAccounted{"ActHalloweenBagComposite"};

// How a battle ended for one of its sides: its losses, its gains, and the experience of its general.
class BattleAccountWindow : public Dialog {
public:
    // For a fight of the campaign, pass the stars that it has brought, even if there are none.
    explicit BattleAccountWindow(const ToldBattle& battle, std::optional<int> stars = {});

    // What the guide points at.
    Widget* getConfirmButton() const;

private:
    void showStars(int count);
    void showLosses(const ToldBattle& battle);
    void showSpoils(const ToldBattle& battle);
    void fitContents();
};

}  // namespace korvalt
