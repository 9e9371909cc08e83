/*
 * Checks the bag through messages from the test server, and the shop through the shipped table,
 * where goods are counted by tab and by type.
 */
#include "state/StorageData.h"

#include <gmock/gmock.h>

#include "base/ItemId.h"
#include "protocol/item.pb.h"
#include "state/ShopData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class StorageDataTest : public StateTest {
protected:
    // Serves both the full list and the update, since both carry the same entries of item and
    // count.
    template <class Message>
    void tell(const std::vector<std::pair<int, int>>& items) {
        Message message;
        for (const auto& [item, count] : items) {
            auto& entry = *message.add_prop();
            entry.set_index(item);
            entry.set_num(count);
        }
        server.send(message);
    }
    static std::vector<int> tab(ItemTab tab) {
        std::vector<int> items;
        for (const BagModel::Held& held : StorageData->tab(tab)) items.push_back(held.prop.integer("Id"));
        return items;
    }
};

TEST_F(StorageDataTest, ListsWhatThePlayerHas) {
    tell<pb::SseProp>({{40001, 3}, {20001, 1}, {13001, 2}, {7, 5}, {14001, 0}});
    // Sets one item to zero, adds one, lowers one, and names one with zero that was never held.
    // Item 20001 isn't named and stays.
    tell<pb::SsePropUpdate>({{13001, 0}, {11011, 4}, {40001, 2}, {12001, 0}});
    EXPECT_EQ(StorageData->count(ItemId::SkillMedal), 2);
    EXPECT_EQ(StorageData->count(13001), 0);
    EXPECT_THAT(tab(ItemTab::All), ElementsAre(11011, 20001, 40001)) << "7 is no item";
    EXPECT_THAT(tab(ItemTab::Gain), ElementsAre(11011));
    EXPECT_THAT(tab(ItemTab::Chests), IsEmpty());
    // A full list again: what it doesn't name is gone.
    tell<pb::SseProp>({{13001, 1}});
    EXPECT_THAT(tab(ItemTab::All), ElementsAre(13001));
}

TEST_F(StorageDataTest, TheShopSortsItsGoods) {
    const auto all = ShopData::onSale(ItemTab::All).size();
    size_t onTabs = 0;
    for (const ItemTab tab : {ItemTab::Gain, ItemTab::Chests, ItemTab::Other})
        onTabs += ShopData::onSale(tab).size();
    // Goods on no tab would make the sum too small, goods on two tabs too large.
    EXPECT_EQ(onTabs, all);
    EXPECT_EQ(ShopData::buffItems().size(), 13u);
    for (const ShopData::Offer& food : ShopData::itemsOfType(11)) {
        EXPECT_EQ(food.prop.text("Resourcestyle"), "FOOD");
        EXPECT_GT(food.shop.integer("Price"), 0);
    }
}

}  // namespace
}  // namespace korvalt
