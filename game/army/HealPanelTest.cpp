/*
 * Checks the prices, the requests and the buttons of the healing page, opened through the church
 * window, on each screen. The test goes through its states in order: many wounded, then few, then
 * a request on its way, then none.
 */
#include "game/army/HealPanel.h"

#include "game/testing/LordTest.h"
#include "protocol/army.pb.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class HealPanelTest : public OnAllScreens<LordTest> {
protected:
    HealPanelTest() : OnAllScreens("heal") {}

    // Replaces the whole list of wounded and passes it on; an empty map leaves nobody.
    void wound(const std::map<int, int>& numbers) {
        lord.mutable_soilder()->clear_hurt();
        for (const auto& [soldier, number] : numbers) {
            auto& hurt = *lord.mutable_soilder()->add_hurt();
            hurt.set_index(soldier);
            hurt.set_num(number);
        }
        tell(lord.soilder());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, HealPanelTest, allScreens(), screenName);

TEST_P(HealPanelTest, HealsForWhatTheServerTakes) {
    const auto& window = *openWindow("ChurchWindow");
    picture("many",
            "bing_10001 Bowman Wounded: 12 Heal gold_small 96 bing_20001 Spearman Wounded: 24 Heal "
            "gold_small 192 … Heal gold_small 960 Heal gem_small 4 4 Heal (on)");
    wound({{10001, 7}, {20002, 12}});
    // The 12 Bowmen above cost 96, so one costs 8 and 7 cost 56. With 192 for 12 Swordsmen that
    // makes 248 in all.
    EXPECT_EQ(window.textOf("d_zhiliao_jiaotang/btnHeal/price"), "56");
    EXPECT_EQ(window.textOf("healByGoldBtn/price"), "248");
    EXPECT_EQ(window.textOf("healByCoinBtn/price"), "2") << "each kind is rounded up";
    picture("few", "Swordsman Wounded: 12 Heal gold_small 192 … Heal gold_small 248 Heal gem_small 2");
    pilot.tap("healByCoinBtn");
    picture("question", "It takes 2 of your gems.");
    EXPECT_EQ(asked("SceSoilderHeal"), 0) << "gems need a confirmation";
    pilot.tap("quxiao");
    pilot.wait(0.5f);
    // This button pays in gold, so the request goes out without a question.
    pilot.tap("btnHeal");
    EXPECT_EQ(asked("SceSoilderHeal"), 1);
    EXPECT_FALSE(window.get("healByCoinBtn").enabled()) << "until the answer has come";
    wound({});
    EXPECT_FALSE(window.get("healByGoldBtn").enabled());
    picture("none", "Nobody is wounded … gold_small 0 (grey) Heal gem_small 0 (grey)");
}

}  // namespace
}  // namespace korvalt
