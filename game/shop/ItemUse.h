#pragma once

#include <functional>
#include <string_view>

#include "base/Table.h"
#include "state/ShopData.h"
#include "ui/View.h"

namespace korvalt {

// An item that is used on the spot: one from the bag or, when there is none, one that is bought for it.
//     showUse(row, {.item = item,
//                   .offer = prop,
//                   .use = [=](bool buy) { GeneralData->teach(general, item, buy); },
//                   .free = GeneralData->orders.free(general)});
struct ItemUse {
    int item = 0;
    Row offer = {};  // tells the price; empty for what can't be bought
    std::function<void(bool buy)> use;
    bool free = true;  // nothing is asked about it at the moment
};

// Binds what uses an item up. Packs and chests are opened as fast as the player taps; of boosts, lessons and
// hourglasses a double tap uses one.
void onUse(const View& row, std::string_view button, int item, std::function<void()> use);

// What shows it: a button, which names the price, and how many the player has.
struct UseWidgets {
    const char *button = "useBtn", *count = "count";
};

void showUse(const View& row, const ItemUse& item, const UseWidgets& widgets = {});
// Of what needs to be told no more than that it is used.
void showUse(const View& row, const ShopData::Offer& offer, const UseWidgets& widgets = {});

}  // namespace korvalt
