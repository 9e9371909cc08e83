#include "game/shop/ItemWindow.h"

#include <map>

#include "engine/Button.h"
#include "game/city/testing/CityTest.h"
#include "protocol/item.pb.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

constexpr int food = 11012, wood = 11021, chest = 13002, pill = 20005;
constexpr const char* firstButton = "d_wupin/btnOpt";

class ItemWindowTest : public CityTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    ItemWindowTest() : CityTest(GetParam()) {
        // So that the pictures show both languages.
        if (GetParam().width == 720) LanguageManager->changeLang("zh-CN");
        giveGems(1000);
        tellStores(20'000);
    }

    void giveGems(int gems) {
        pb::SseUserData lord;
        lord.set_gem(gems);
        server.send(lord);
    }
    template <class Message = pb::SsePropUpdate>
    void give(const std::map<int, int>& items) {
        Message message;
        for (const auto& [item, number] : items) {
            auto& prop = *message.add_prop();
            prop.set_index(item);
            prop.set_num(number);
        }
        server.send(message);
    }
    template <class Answer>
    void grant(int item) {
        Answer answer;
        answer.set_index(item);
        server.send(answer);
    }
    ItemWindow& show(int tab, int subTab = 1) {
        auto& window = open<ItemWindow>({.tab = tab, .subTab = subTab});
        pilot.wait(0.5f);
        return window;
    }
    auto asked(const std::string& name) { return std::ranges::count(server.heard, name); }
    void picture(const std::string& name) {
        pilot.wait(0.5f);
        pilot.picture("items_" + name + "_" + std::to_string(GetParam().width));
    }
};

TEST_P(ItemWindowTest, SellsOneThingAtATime) {
    auto& window = show(ItemWindow::Shop);
    auto& buy = window.get<engine::Button>(firstButton);
    picture("shop");
    pilot.tap(&buy);
    picture("question");
    EXPECT_EQ(asked("ScePropBuy"), 0);
    pilot.tap("queding");
    pilot.wait(0.3f);
    EXPECT_EQ(asked("ScePropBuy"), 1);
    EXPECT_FALSE(buy.enabled());
    grant<pb::SsePropBuy>(10016);
    give({{10016, 1}});
    EXPECT_TRUE(buy.enabled());

    giveGems(3);
    pilot.tap(&buy);
    picture("poor");
    EXPECT_EQ(asked("ScePropBuy"), 1);
}

TEST_P(ItemWindowTest, KeepsTheBagAsItIs) {
    auto& window = show(ItemWindow::Bag);
    picture("empty");
    give<pb::SseProp>(
        {{food, 48}, {wood, 1}, {chest, 12'345}, {pill, 3}, {60002, 2}, {16001, 1}, {20001, 2}});
    picture("bag");

    pilot.tap(&window.get(firstButton));
    EXPECT_EQ(asked("ScePropUse"), 1);
    EXPECT_FALSE(window.get(firstButton).enabled());
    grant<pb::SsePropUse>(food);
    give({{food, 47}});
    EXPECT_EQ(window.textOf("d_wupin/count"), text("KV_CurrentCount") + "47");
    picture("used");
    pilot.tap(&window.get(firstButton));
    grant<pb::SsePropUse>(food);
    give({{food, 0}});
    EXPECT_EQ(window.textOf("d_wupin/count"), text("KV_CurrentCount") + "1")
        << "the last one has left the list";
}

INSTANTIATE_TEST_SUITE_P(Screens, ItemWindowTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
