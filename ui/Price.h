#pragma once

#include <optional>
#include <string_view>

#include "base/Table.h"
#include "ui/Player.h"
#include "ui/View.h"

namespace korvalt {

// How a price (ui/Player.h) is read and shown.
//     const Price price = priceOf(item);
//     showPrice(row.view("buy"), price);
//     …
//     askToPay(*this, {"KV_Buy", price.amount}, price, {.ok = [this] { … }});
// Reads the price from a row of "Shop" or "Prop".
Price priceOf(const Row& row);
// Every price stands on its button, in a dark pill below the word. Without a price the word has the whole
// button.
void showPrice(const View& button, const std::optional<Price>& price);
// A price in something else, such as star stones. It is red when the player can't pay it.
void showPrice(const View& button, double amount, std::string_view picture, bool canPay);
// A price in money, as the app store writes it.
void showPrice(const View& button, std::string_view money);

}  // namespace korvalt
