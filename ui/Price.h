#pragma once

#include "base/Table.h"
#include "ui/Player.h"
#include "ui/View.h"

namespace korvalt {

// How a price (ui/Player.h) is read and shown.
//     const Price price = priceOf(item);
//     showPrice(row.view("priceWidget"), price);
//     …
//     askToPay(*this, {"KV_Buy", price.amount}, price, {.ok = [this] { … }});
// As its row of "Shop" or "Prop" tells it.
Price priceOf(const Row& row);
// The "textField" of a panel says how much, and one of its signs "gold" and "gem" which currency.
void showPrice(const View& panel, const Price& price);

}  // namespace korvalt
