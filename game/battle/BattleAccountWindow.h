#pragma once

#include <optional>

#include "game/battle/ToldBattle.h"
#include "ui/Dialog.h"

namespace korvalt {

// The result of a battle has opened.
inline constexpr Event<> battleAccounted{"ActHalloweenBagComposite"};

// How a battle ended for one of its sides: who fell, what it brought, and what the general has learned.
class BattleAccountWindow : public Dialog {
public:
    // A fight of the campaign shows its stars, also when there are none.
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
