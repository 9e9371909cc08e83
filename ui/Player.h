#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/Format.h"
#include "base/Module.h"
#include "base/RewardType.h"
#include "ui/AlertMsg.h"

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

    virtual double money(Currency currency) const = 0;
    bool hasEnoughMoney(Currency currency, double amount) const { return amount <= money(currency); }
    // As the player sees it, from 0.
    virtual int vipLevel() const = 0;
    // At the price that he has been asked; nothing while he buys some already.
    virtual void buyEnergy() = 0;
    // The index is a number, or a name such as "food". A thing that isn't known has no name and no icon.
    virtual RawItem getRawItem(RewardType type, std::string_view index) const = 0;
    RawItem getRawItem(RewardType type, int index) const { return getRawItem(type, std::to_string(index)); }
};

inline constinit Module<PlayerState> Player;

// What a thing costs in gold or gems.
struct Price {
    Currency currency = Currency::Gem;
    double amount = 0;
};

// Whatever takes gems asks first and names its price, and so does what takes more gold than a player expects.
// A button that was free a moment ago may cost something by now. Who can't pay reads the price and what he
// has instead, and is offered gems where they are short:
//     askToPay(*this, {"KV_BUILD_SPEED_UP", price}, {Currency::Gem, price}, {.ok = [this] { … }});
// A price that changes meanwhile is given as a function, here and in the words.
void askToPay(const View& window, BoxText question, std::function<Price()> price, AlertOptions options);
void askToPay(const View& window, BoxText question, Price price, AlertOptions options);
// So many gems as it takes by then.
void askForGems(const View& window, BoxText question, std::function<int()> gems, AlertOptions options);

// Only the second half of it, for what the player has been asked already.
bool canPay(const Price& price);
// The same for a VIP level.
bool checkVipLevel(int level);
// Tells what more gems would change, and offers them.
void offerGems(BoxText text);

}  // namespace korvalt
