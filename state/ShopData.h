#pragma once

#include <vector>

#include "base/Table.h"
#include "state/StorageData.h"

// What the shop sells. A row of "Prop" tells what an item does, one of "Shop" what it costs.
namespace korvalt::ShopData {

// The rows of "Shop".
std::vector<Row> onSale(ItemTab tab);

struct Offer {
    Row prop;
    Row shop;  // empty for what can't be bought
};
inline int keyOf(const Offer& offer) { return offer.prop.integer("Id"); }
// The items of a "type" in "Prop", in the order of the shop. Those of type 11 bring food, for example.
std::vector<Offer> itemsOfType(int type);
// The items that boost something for a time.
std::vector<Offer> buffItems();

}  // namespace korvalt::ShopData
