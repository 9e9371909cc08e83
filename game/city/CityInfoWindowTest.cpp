/*
 * Plays a lord's visit to the window on each of the screens: it taps rows and buttons, plays the
 * server's part, and checks the texts, the state of the buttons and how many requests went out.
 * Changes to the lord's data reach the window only through tell(), while server.send() gives the
 * answers to its requests. Within a test the steps build on each other, as both the data and the
 * counts of requests carry over.
 */
#include "game/city/CityInfoWindow.h"

#include <google/protobuf/text_format.h>

#include "game/building/BuildingInfoWindow.h"
#include "game/testing/LordTest.h"
#include "protocol/city.pb.h"
#include "protocol/item.pb.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

class CityInfoWindowTest : public OnAllScreens<LordTest> {
protected:
    CityInfoWindowTest() : OnAllScreens("city_info") {}

    // The window's own names for its tabs are private, hence numbers: 1 for resources, 2 for
    // boosts, 3 for buildings. The pause lets the window finish opening.
    CityInfoWindow& show(int tab) {
        auto& window = open<CityInfoWindow>({.tab = tab});
        pilot.wait(0.5f);
        return window;
    }
    // The list is the last child of the scroll view. If something else is there, the cast throws
    // and the test fails at once.
    static ListPanel& listOf(const View& window) {
        return dynamic_cast<ListPanel&>(*window.get("ScrollView_xunlian").children().back());
    }
    // Answers a request to use an item. It doesn't change how many are left; leave() tells that.
    void use(int item) {
        pb::SsePropUse answer;
        answer.set_index(item);
        server.send(answer);
    }
    // Changes only an item that the lord's storage already lists; it doesn't add a new one.
    void leave(int item, int number) {
        for (auto& prop : *lord.mutable_prop()->mutable_prop())
            if (prop.index() == item) prop.set_num(number);
        tell(lord.prop());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, CityInfoWindowTest, allScreens(), screenName);

TEST_P(CityInfoWindowTest, BringsMoreOfAResource) {
    constexpr int pack = 11051;
    leave(pack, 1);
    auto& window = show(1);
    picture("resources",
            "food Food Boost +50% time 01:59:59 Production 23.7K an hour +13.3K Storage 11% 1.25M/11.7M");
    pilot.tap(&listOf(window).row(1).root());
    picture("packs", "Gives 5000 gold. You have: 1 Use");
    const View item = window.view("xiala_chengshi_1");
    pilot.tap(&item.get("useBtn"));
    EXPECT_EQ(asked("ScePropUse"), 1);
    EXPECT_FALSE(item.get("useBtn").enabled()) << "until the answer has come";

    use(pack);
    leave(pack, 0);
    picture("none_left", "Gives 5000 gold. Buy & use gem_small 5");
    EXPECT_EQ(item.textOf("useBtn"), phrase("KV_BUY_USE"));
    EXPECT_EQ(item.textOf("useBtn/price"), "5");
    pilot.tap(&item.get("useBtn"));
    agree();
    // asked() counts from the start of the test: one request for the item at hand, one for the
    // item bought.
    EXPECT_EQ(asked("ScePropUse"), 2);
    use(pack);
    leave(pack, 0);
    // One gem less than the price of 5, so the next tap must end in a message and the count must
    // stay at 2.
    lord.mutable_user()->set_gem(4);
    tell(lord.user());
    pilot.tap(&item.get("useBtn"));
    picture("poor", "This costs 5 gems, and you have 4.");
    EXPECT_EQ(asked("ScePropUse"), 2);
}

TEST_P(CityInfoWindowTest, SaysThatAFullStoreTakesNoMore) {
    for (auto& resource : *lord.mutable_resource()->mutable_res()) {
        // All stores but food's get one unit more than they hold, which must count as full too.
        // Food stays below its limit and wood has no yield, so these two must not say that they
        // rest.
        if (resource.type() != pb::SseResource::FOOD) resource.set_base(resource.full() + 1);
        if (resource.type() == pb::SseResource::WOOD) resource.set_basespeed(0);
    }
    tell(lord.resource());
    ListPanel& resources = listOf(show(1));
    picture("full", "gold Gold Production None while full Storage 100% 11.7M/11.7M … food Food");
    EXPECT_EQ(resources.row(1).textOf("chanliang/textField"), phrase("KV_Yield_None"));
    EXPECT_NE(resources.row(2).textOf("chanliang/textField"), phrase("KV_Yield_None"));
    EXPECT_NE(resources.row(4).textOf("chanliang/textField"), phrase("KV_Yield_None")) << "nobody makes any";
}

TEST_P(CityInfoWindowTest, TellsOfBoosts) {
    ListPanel& boosts = listOf(show(2));
    picture("boosts",
            "Armies march 25% faster for 4 hours. You have: 5 Use gaoxiaoshengchan 01:59:59 Harvest Help");
    EXPECT_FALSE(boosts.row(1).get("shijian").visible());
    EXPECT_EQ(boosts.row(2).textOf("shijian/textField"), "01:59:59");

    auto& march = *lord.mutable_buff()->add_buff();
    march.set_type(pb::SseBuff::March);
    march.set_expire(static_cast<int>(ServerTimeData->serverNowTimeS()) + 100);
    tell(lord.buff());
    EXPECT_TRUE(boosts.row(1).get("shijian").visible());
    picture("march", "bubingqiangxi 01:40 Marching Song");
    // The clock jumps to the end of the boost and no new data is told, so only the countdown
    // itself can hide the panel. The pause gives it time to tick.
    ServerTimeData->reset(ServerTimeData->serverNowTimeS() + 100);
    pilot.wait(1.1f);
    EXPECT_FALSE(boosts.row(1).get("shijian").visible()) << "the boost has run out by itself";
    boosts.reveal(boosts.count(), 0);
    picture("more_boosts", "Machine attack +10% for 2 hours. You have: 6");
}

TEST_P(CityInfoWindowTest, ListsWhatIsBuilt) {
    const auto& window = show(3);
    ListPanel& buildings = listOf(window);
    picture("buildings",
            "Icon_Depot_icon Warehouse Level 18 → 19 91% 01:06:39 info Stop Speed up gem_small 67 "
            "Icon_Farm_icon Farm Level 5 time 02:22");
    // The warehouse is at work and so comes first; row 2 is the first building that can be
    // ordered.
    pilot.tap(&buildings.row(2).get("buildBtn"));
    EXPECT_EQ(asked("SceCityUpgrade"), 1);
    EXPECT_FALSE(buildings.row(2).get("buildBtn").enabled());
    pilot.tap(&buildings.row(2).get("btnDetail"));
    picture("needs", "Icon_Castle_icon Castle Level 6 Level 20 yes wood_small Wood 2400 1.25M yes");
    pilot.tap("closeBtn");
    server.send(pb::SseCityUpgrade());

    auto& city = *lord.mutable_city();
    city.set_buildnum(4);
    // The castle gets the shortest work on purpose: with 100 seconds against the farm's 9000 and
    // the warehouse's 3999, only the rule that a busy castle leads can put it first.
    for (const auto& [id, seconds] : {std::pair(idOf(Building::Castle), 100), {101, 9000}}) {
        auto& work = *city.add_action();
        work.set_id(id);
        work.set_time(static_cast<int>(ServerTimeData->serverNowTimeS()) + seconds);
    }
    for (auto& building : *city.mutable_construction())
        if (building.id() == 201) building.set_level(topLevel(Building::Sawmill));
    tell(city);
    picture("work",
            "Farm Level 5 → 6 … 02:29:59 info Stop Speed up gem_small 150 Icon_Castle_icon Castle Level 20 → "
            "21 … 01:39");
    EXPECT_EQ(buildings.row(1).textOf("name"), titleOf(Building::Castle));
    EXPECT_EQ(buildings.row(2).textOf("name"), titleOf(Building::Farm));
    EXPECT_EQ(buildings.row(3).textOf("name"), titleOf(Building::Depot));
    buildings.reveal(buildings.count(), 0);
    picture("top",
            "Sawmill Level 30 This is the highest level. … Icon_Academy_icon Academy Level 17 time 16:31:04 "
            "info Upgrade (grey)");

    // A building that is ordered at the end of the list moves to the top, and the list follows it.
    int place = buildings.count();
    while (!buildings.row(place).get("buildBtn").bright()) --place;
    // The search from the end stopped at the last bright button, so the row below has a grey one.
    // It must open the window with the needs and send no order.
    pilot.tap(&buildings.row(place + 1).get("buildBtn"));
    EXPECT_TRUE(DialogManager->find<BuildingInfoWindow>()) << "the grey button tells what the player lacks";
    pilot.wait(0.5f);
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    pilot.tap(&buildings.row(place).get("buildBtn"));
    pb::SceCityUpgrade order;
    // The test found the building by its button alone, so it reads the id from the request.
    // Without it the steps below mean nothing, hence the ASSERT.
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(server.said, &order)) << server.said;
    auto& work = *city.add_action();
    work.set_id(order.id());
    // 8000 seconds lie between the farm's 9000 and the warehouse's 3999, so the building must land
    // in row 3, behind the castle and the farm.
    work.set_time(static_cast<int>(ServerTimeData->serverNowTimeS()) + 8000);
    tell(city);
    // Longer than the 0.3 seconds that the list takes to scroll.
    pilot.wait(0.5f);
    EXPECT_TRUE(window.root().screenFrame().contains(buildings.row(3).root().screenFrame().centre()));
    EXPECT_EQ(asked("SceCityUpgrade"), 2);
}

}  // namespace
}  // namespace korvalt
