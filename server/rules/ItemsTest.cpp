/*
 * Checks the shop, the effect of items, the limit on equipment and the end of boosts. Most steps
 * are requests, as a player would send them; some state is put straight into the player to save
 * the way there.
 */
#include "server/rules/Items.h"

#include "base/ItemId.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Equipment.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class ItemsTest : public RulesTest {
protected:
    ItemsTest() { player.mutable_user()->set_gem(10'000); }

    Refusal buy(int item, int number = 1) {
        pb::ScePropBuy request;
        request.set_index(item);
        request.set_num(number);
        return ask(request);
    }
    Refusal use(int item, bool buy = false) {
        pb::ScePropUse request;
        request.set_index(item);
        request.set_buy(buy);
        return ask(request);
    }
    const pb::SseResource::Resource& food() { return *find(player.resource().res(), pb::SseResource::FOOD); }
};

TEST_F(ItemsTest, AreBoughtAndUsed) {
    EXPECT_EQ(use(14001), Refusal::Impossible) << "none in the bag";
    EXPECT_EQ(buy(14001, 2), none);
    EXPECT_EQ(use(14001), none);
    EXPECT_EQ(count(player.prop().prop(), 14001), 1);
    EXPECT_EQ(player.energy().energy(), 25);
    EXPECT_EQ(player.user().gem(), 10'000 - 2 * 10);
    EXPECT_EQ(buy(40001, -5), Refusal::Impossible);
    // The refusal is for resources and not for gems, which shows that the row's price style is
    // followed.
    EXPECT_EQ(buy(11013), Refusal::Resources) << "costs a million gold";
    EXPECT_EQ(use(ItemId::NewSeal, true), Refusal::Impossible) << "other requests use it";
    EXPECT_EQ(player.user().gem(), 10'000 - 2 * 10);
}

TEST_F(ItemsTest, EachKindDoesSomething) {
    // Adds work that ends in a day, so that the hourglasses have something to hasten.
    const auto work = [&](auto* actions) { actions->Add()->set_time(player.now() + 86'400); };
    constexpr int hourglasses[] = {15001, 15002, 15003};
    for (const int idle : hourglasses) {
        giveItem(player, idle, 1);
        EXPECT_EQ(use(idle), Refusal::Impossible) << "nothing is under way";
    }
    work(player.mutable_city()->mutable_action());
    work(player.mutable_soilder()->mutable_barrack1()->mutable_call());
    work(player.mutable_technology()->mutable_action());
    // Goes through the whole table, so a new item whose type useItem doesn't know makes this fail.
    for (const Row item : tables().getAll("Prop")) {
        const int id = item.integer("Id"), type = item.integer("type");
        // Lessons need a general, and special items without "Param1" hold no other items. The
        // comparison below works both ways: these must be refused, and the rest must succeed.
        const bool byOtherRequests = type == 21 || (type == 30 && !item.has("Param1"));
        giveItem(player, id, 1);
        EXPECT_EQ(use(id) == none, !byOtherRequests) << id;
    }
    EXPECT_EQ(player.star_map().starstone(), 5 + 20);
}

TEST_F(ItemsTest, NobodyOwnsMoreGearThanCanBeTold) {
    const auto give = [&] { return world.attempt([] { giveEquipment(*server::world().find("1"), 10001); }); };
    EXPECT_EQ(give(), std::nullopt);
    auto& pieces = *player.mutable_equipment()->mutable_equipment();
    while (pieces.size() < 3999) (*pieces.Add() = pieces[0]).set_uniqid(newId(player));
    // This is piece 4000, the last one allowed.
    EXPECT_EQ(give(), std::nullopt);
    EXPECT_EQ(give(), Refusal::Equipment);
    // The full list must fit in 65,535 bytes, which leaves about 16 for each piece. A new field
    // for equipment could break this.
    EXPECT_LE(player.equipment().ByteSizeLong(), 65'535u);
}

TEST_F(ItemsTest, BoostsEnd) {
    auto* city = player.mutable_city();
    auto& farm = *city->add_construction();
    farm.set_id(101);
    farm.set_type(pb::SseCity::Farm);
    farm.set_level(10);
    pass(0);
    const int speed = food().fspeed();
    EXPECT_EQ(use(12002, true), none);  // 25 % for a day
    EXPECT_EQ(food().fspeed(), speed * 125 / 100);
    // A second boost of the same kind adds its day to the first and doesn't raise the speed
    // further: it lasts 2 * 86,400 seconds in all.
    EXPECT_EQ(use(12002, true), none);
    pass(2 * 86400 - 1);
    EXPECT_EQ(food().fspeed(), speed * 125 / 100);
    pass(1);
    EXPECT_EQ(food().fspeed(), speed);
    // A boost that is over must also leave the list, not just lose its effect.
    EXPECT_EQ(player.buff().buff_size(), 0);
}

}  // namespace
}  // namespace korvalt::server
