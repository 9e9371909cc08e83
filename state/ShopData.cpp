/*
 * Picks rows of "Prop" and "Shop" for the shop's lists. The two tables share their ids, by which
 * `itemsWhere()` joins them, while `onSale()` reads "Shop" alone.
 */
#include "state/ShopData.h"

#include "base/DBCManager.h"

namespace korvalt::ShopData {
namespace {

std::vector<Offer> itemsWhere(const char* column, int value) {
    std::vector<Offer> items;
    // A prop without a row in "Shop" is kept too, so callers must check `shop` before using a
    // price.
    for (const Row prop : DBCManager->getAll("Prop"))
        if (prop.integer(column) == value)
            items.push_back({prop, DBCManager->get("Shop", prop.integer("Id"))});
    return items;
}

}  // namespace

std::vector<Row> onSale(ItemTab tab) {
    constexpr int never = 4;
    std::vector<Row> rows;
    for (const Row row : DBCManager->getAll("Shop")) {
        const int own = row.integer("Tab");
        // Rows with the tab 4 are hidden even from `ItemTab::All`.
        if (own != never && (tab == ItemTab::All || own == static_cast<int>(tab))) rows.push_back(row);
    }
    return rows;
}

std::vector<Offer> itemsOfType(int type) { return itemsWhere("type", type); }
std::vector<Offer> buffItems() { return itemsWhere("tabIndex", 2); }

}  // namespace korvalt::ShopData
