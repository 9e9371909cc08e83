#pragma once

#include <functional>
#include <string_view>

#include "base/Table.h"
#include "state/ShopData.h"
#include "ui/View.h"

namespace korvalt {

// An item that the player uses at once: one from the bag or, when he has none, one that he buys for it.
//     showUse(row, {.item = item,
//                   .offer = prop,
//                   .use = [=](bool buy) { GeneralData->teach(general, item, buy); },
//                   .free = GeneralData->orders.free(general)});
struct ItemUse {
    int item = 0;
    Row offer = {};  // has the price; empty for items that can't be bought
    std::function<void(bool buy)> use;
    bool free = true;  // no request about it is on its way
};

// Sets what a tap on the button of an item does. Each tap opens another pack or chest, however fast the
// player taps, but a double tap uses only one boost, lesson, energy item or hourglass.
void onUse(const View& row, std::string_view button, int item, std::function<void()> use);

// The names of the widgets that show it: a button with the price, and a label that tells how many the player
// has.
struct UseWidgets {
    const char *button = "useBtn", *count = "count";
};

void showUse(const View& row, const ItemUse& item, const UseWidgets& widgets = {});
// For items that the server can use without knowing more, such as a general.
void showUse(const View& row, const ShopData::Offer& offer, const UseWidgets& widgets = {});

}  // namespace korvalt
