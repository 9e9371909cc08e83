#include "ui/Price.h"

#include "base/Format.h"

namespace korvalt {

Price priceOf(const Row& row) {
    const bool gold = row.integer("PriceStyle") == static_cast<int>(Currency::Gold);
    return {gold ? Currency::Gold : Currency::Gem, row.number("Price")};
}

void showPrice(const View& panel, const Price& price) {
    panel.text("textField", rnum(price.amount));
    panel.show("gold", price.currency == Currency::Gold);
    panel.show("gem", price.currency == Currency::Gem);
}

}  // namespace korvalt
