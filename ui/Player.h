#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/Format.h"
#include "base/Module.h"
#include "base/RewardType.h"
#include "base/Table.h"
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
    // How much energy he can buy next, and for how many gems: a row of "RecoverEnergy", or an empty one.
    virtual Row energyOffer() const = 0;
    // Buys energy at the price to which he has agreed. Does nothing while another purchase of it is under
    // way.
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

// Before anything takes gems, it asks the player and names its price, since a button that was free a moment
// ago may cost something by now. So does what takes more gold than he expects. If he can't pay, he is told
// the price and what he has instead, and if he lacks gems, he is offered some:
//     askToPay(*this, {"KV_BUILD_SPEED_UP", price}, {Currency::Gem, price}, {.ok = [this] { … }});
// A price that changes meanwhile is given as a function, here and in the words.
void askToPay(const View& window, BoxText question, std::function<Price()> price, AlertOptions options);
void askToPay(const View& window, BoxText question, Price price, AlertOptions options);
// The same for a number of gems, which is worked out again when the player agrees.
void askForGems(const View& window, BoxText question, std::function<int()> gems, AlertOptions options);

// Only checks whether the player can pay, and tells him if he can't: for what he has been asked already.
bool canPay(const Price& price);
// The same for a VIP level.
bool checkVipLevel(int level);
// Tells the player what he needs more gems for, and offers them.
void offerGems(BoxText text);

}  // namespace korvalt
