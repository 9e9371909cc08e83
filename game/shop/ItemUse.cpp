/*
 * Fills a row with an item's count, price and button, and decides what a tap on that button does.
 * A held item is used directly through onUse(), while one that the player lacks is first offered
 * for sale in a question. The overload for shop offers builds an ItemUse backed by StorageData and
 * passes it on.
 */
#include "game/shop/ItemUse.h"

#include <string>
#include <utility>

#include "base/DBCManager.h"
#include "base/Sound.h"
#include "state/StorageData.h"
#include "ui/Price.h"

namespace korvalt {

void onUse(const View& row, std::string_view button, int item, std::function<void()> use) {
    enum Type { Boost = 20, Lesson = 21, Energy = 23, Hourglass = 25 };
    const int type = DBCManager->get("Prop", item).integer("type");
    if (type == Boost || type == Lesson || type == Energy || type == Hourglass)
        row.onSafeClick(button, std::move(use), View::doubleTap);
    else
        row.onClick(button, std::move(use));
}

void showUse(const View& row, const ItemUse& item, const UseWidgets& widgets) {
    const int held = StorageData->count(item.item);
    // Fixed when the row is filled, so a caller has to fill the row again once the count changes.
    const bool buy = held == 0;
    row.show(widgets.count, !buy);
    row.text(widgets.count, phrase("KV_OwnCount") + std::to_string(held));
    showPrice(row.view(widgets.button),
              buy && item.offer ? std::optional(priceOf(item.offer)) : std::nullopt);
    // With none held and no offer there is nothing to use or buy, so the button is hidden.
    row.show(widgets.button, !buy || item.offer);
    row.text(widgets.button, phrase(buy ? "KV_BUY_USE" : "KV_USE"));
    row.enable(widgets.button, item.free);
    const auto use = [=] {
        playEffect("sound/queding2.mp3");
        item.use(buy);
    };
    if (!buy) return onUse(row, widgets.button, item.item, use);
    row.onClick(widgets.button, [=] {
        // The price is read again at the tap, so the question and the payment use the same current
        // amount.
        const Price price = priceOf(item.offer);
        askToPay(row,
                 {"KV_BUY_AND_USE", price.amount, phrase(item.offer.text("Name")), someOf(price.currency)},
                 price, {.ok = use});
    });
}

void showUse(const View& row, const ShopData::Offer& offer, const UseWidgets& widgets) {
    const int item = offer.prop.integer("Id");
    showUse(row,
            {.item = item,
             .offer = offer.shop,
             .use = [item](bool buy) { StorageData->use(item, buy); },
             .free = StorageData->orders.free(item)},
            widgets);
}

}  // namespace korvalt
