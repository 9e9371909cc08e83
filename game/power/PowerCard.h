#pragma once

#include "base/Module.h"
#include "net/OneAtATime.h"
#include "protocol/share.pb.h"
#include "ui/Dialog.h"

namespace korvalt {

using PowerData = pb::SceShareInfo::PowerData;

// The card that tells what the player's power consists of. He can share it with others.
class PowerCardModel {
public:
    PowerData card() const;
    bool share(pb::SceShareInfo::ShareType channel);
    OneAtATime orders;
};

inline constinit Module<PowerCardModel> PowerCard;

// Fills the layout "power_card" with the player's own card or another player's. The latter may contain
// anything, so unknown ids are left out.
void showPowerCard(const View& card, const PowerData& told);

// Shows a card that somebody has shared, above everything else.
class BattleCapacityShare : public Dialog {
public:
    explicit BattleCapacityShare(const PowerData& card);
};

}  // namespace korvalt
