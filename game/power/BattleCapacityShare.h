#pragma once

#include "game/power/PowerCard.h"
#include "ui/Dialog.h"

namespace korvalt {

// The power card that somebody has shared, above everything else.
class BattleCapacityShare : public Dialog {
public:
    explicit BattleCapacityShare(const PowerData& card);
};

}  // namespace korvalt
