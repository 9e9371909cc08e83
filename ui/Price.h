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
// As its row of "Shop" or "Prop" tells it.
Price priceOf(const Row& row);
// Every price stands on its button, in a dark pill below the word. Without one the word has all of it.
void showPrice(const View& button, const std::optional<Price>& price);
// In something else, such as star stones.
void showPrice(const View& button, double amount, std::string_view picture);
// In money, as the app store writes it.
void showPrice(const View& button, std::string_view money);

}  // namespace korvalt
