/*
 * Puts a price on a button as a pill, which is loaded when the button first needs one and used
 * again later. The showPrice() overloads choose the words, the picture and the colour, and
 * showPill() fits the pill to them, centres it and lifts the button's own word to make room.
 * Without a price the pill hides and the word goes back down.
 */
#include "ui/Price.h"

#include <cmath>
#include <string>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "engine/Button.h"
#include "engine/Label.h"

namespace korvalt {
namespace {

// Where the price and the word stand on the lowest buttons. Higher ones leave more room around both.
constexpr float leastHeight = 64, lowest = 6, lift = 14;

void showPill(const View& button, std::string_view text, std::string_view currency) {
    if (!button.find("pill")) button.root().add(loadLayout("pill"));
    const View pill = button.view("pill");
    pill.show("");
    pill.text("price", text);
    pill.show("currency", !currency.empty());
    if (!currency.empty()) pill.icon("currency", currency);
    constexpr float beside = 12, currencyWidth = 22;
    const float start = currency.empty() ? beside : beside + currencyWidth;
    auto& label = pill.get<engine::Label>("price");
    // Measured only after the text is set. A text 30.4 wide beside a currency picture starts at 12
    // + 22 = 34 and makes the pill 34 + 31 + 12 = 77 wide.
    const float width = start + std::ceil(label.textSize().width) + beside;
    label.setAnchor({0, 0});
    label.setPosition(start, 0);
    const engine::Size size = button.root().size();
    // On a button 104 high this is 40, so the pill stands at 6 + 8 = 14 and the word is lifted by
    // 14 + 6 = 20.
    const float more = size.height - leastHeight;
    pill.root().setSize({width, pill.root().size().height});
    pill.root().setPosition(std::round((size.width - width) / 2), std::round(lowest + more * 0.2f));
    button.get<engine::Button>("").setLift(std::round(lift + more * 0.15f));
}

}  // namespace

Price priceOf(const Row& row) {
    // Whatever isn't gold counts as gems.
    const bool gold = row.integer("PriceStyle") == static_cast<int>(Currency::Gold);
    return {gold ? Currency::Gold : Currency::Gem, row.number("Price")};
}

void showPrice(const View& button, const std::optional<Price>& price) {
    if (price)
        return showPill(button, shortNumber(price->amount),
                        IconsConfig::resource(price->currency == Currency::Gold ? "gold" : "gem",
                                              IconsConfig::Size::Small));
    if (button.find("pill")) button.hide("pill");
    button.get<engine::Button>("").setLift(0);
}

void showPrice(const View& button, double amount, std::string_view picture, bool canPay) {
    showPill(button, shortNumber(amount), picture);
    button.textColor("pill/price", canPay ? "paper100" : "rose300");
}

void showPrice(const View& button, std::string_view money) { showPill(button, money, {}); }

}  // namespace korvalt
