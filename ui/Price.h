#pragma once

#include "base/Table.h"
#include "ui/Player.h"
#include "ui/View.h"

namespace korvalt {

// What a thing costs in gold or gems.
//     const Price price = priceOf(item);
//     showPrice(row.view("priceWidget"), price);
//     …
//     if (!checkMoneyEnough(price)) return;
struct Price {
    Currency currency = Currency::Gem;
    double amount = 0;
};

// As its row of "Shop" or "Prop" tells it.
Price priceOf(const Row& row);
// The "textField" of a panel says how much, and one of its signs "gold" and "gem" which currency.
void showPrice(const View& panel, const Price& price);
inline bool checkMoneyEnough(const Price& price) { return checkMoneyEnough(price.currency, price.amount); }

}  // namespace korvalt
