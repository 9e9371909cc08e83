#pragma once

#include "base/Module.h"
#include "net/OneAtATime.h"
#include "protocol/share.pb.h"
#include "ui/Dialog.h"

namespace korvalt {

using PowerData = pb::SceShareInfo::PowerData;

// What the player's power rests on, as others see it once he shares it.
class PowerCardModel {
public:
    PowerData card() const;
    bool share(pb::SceShareInfo::ShareType channel);
    OneAtATime orders;
};

inline constinit Module<PowerCardModel> PowerCard;

// Fills the layout "power_card": the player's own card, or another's, who may have written anything into it.
void showPowerCard(const View& card, const PowerData& told);

// The card that somebody has shared, above everything else.
class BattleCapacityShare : public Dialog {
public:
    explicit BattleCapacityShare(const PowerData& card);
};

}  // namespace korvalt
