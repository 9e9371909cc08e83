#pragma once

#include <string>
#include <string_view>

#include "base/Format.h"
#include "base/Module.h"
#include "base/RewardType.h"
#include "ui/BoxText.h"

namespace korvalt {

// How something looks that one can gain or pay.
struct RawItem {
    RewardType type = RewardType::Invalid;
    std::string name, icon, explain;
    std::string smallIcon = {};
    std::string effect = {};  // what equipment does at first: "Attack of archers +2%"
};

// What boxes and windows ask about the player. The player's state answers; a test puts its own in that place.
class PlayerState {
public:
    virtual ~PlayerState() = default;

    virtual bool hasEnoughMoney(Currency currency, double amount) const = 0;
    // As the player sees it, from 0.
    virtual int vipLevel() const = 0;
    // The index is a number, or a name such as "food". A thing that isn't known has no name and no icon.
    virtual RawItem getRawItem(RewardType type, std::string_view index) const = 0;
    RawItem getRawItem(RewardType type, int index) const { return getRawItem(type, std::to_string(index)); }
    // Asks the server for the gift that ends the guide; false when nothing could be sent.
    virtual bool completeGuide() = 0;
};

inline constinit Module<PlayerState> Player;

// Whether the player can pay this. If not, a box says so and offers gems where they are short:
//     if (!checkMoneyEnough(Currency::Gem, price)) return;
bool checkMoneyEnough(Currency currency, double amount);
// The same for a VIP level.
bool checkVipLevel(int level);
// Tells what more gems would change, and offers them.
void alertChargePanel(BoxText text);

}  // namespace korvalt
