/*
 * Plays through the list of fields as a player would, with taps, waits and server messages, and
 * checks the texts shown, the messages sent and the dialog on top. The fixture gives each test a
 * city with a castle of level 5 and 20000 of each resource; show then opens the window for one
 * plot.
 */
#include "game/city/ResourceListWindow.h"

#include "game/city/testing/CityTest.h"

namespace korvalt {
namespace {

using testing::Contains;
using testing::Not;

class ResourceListWindowTest : public OnAllScreens<CityTest> {
protected:
    ResourceListWindowTest() : OnAllScreens("build_list") {
        tell({{1, 5}});
        tellStores(20'000);
    }
    ResourceListWindow& show(int plot) {
        auto& window = open<ResourceListWindow>({.building = plot});
        pilot.wait(0.5f);
        return window;
    }
};

TEST_P(ResourceListWindowTest, HasAFieldBuilt) {
    show(204);
    picture("fields",
            "Icon_Sawmill_icon Sawmill time 00:03 Makes 420 wood an hour, and keeps 1700 more of it.");
    pilot.tap("d_ziyuan_jianzhu");
    picture("open", "Icon_Castle_icon Castle Level 1 Level 5 yes food_small Food 120 20K yes");
    pilot.tap("anniu2");
    EXPECT_THAT(server.heard, Not(Contains("SceCityBuild"))) << "the window leaves first";
    // Longer than the 0.2 seconds by which the window delays its order.
    pilot.wait(0.3f);
    EXPECT_THAT(server.heard, Contains("SceCityBuild"));
}

TEST_P(ResourceListWindowTest, OpensWhatTheGuideSpeaksOf) {
    // This step belongs to the third choice, which is the mine on plot 201.
    Config->guideStep = GuideStep{5, 6};
    EXPECT_TRUE(show(201).getFirstBuildBtn());
    picture("guided", "Icon_Mine_icon Mine … food_small Food 120 20K yes");
}

TEST_P(ResourceListWindowTest, OffersFarmsOnTheirPlots) {
    // 100 wood is short of the 120 needed. The later message must enable the button in the window
    // that is already open.
    tellStores(100);
    show(101);
    picture("poor", "Makes 525 food an hour, and … wood_small Wood 120 100 no … Build (grey)");
    EXPECT_FALSE(pilot.get<Widget>("anniu2").enabled());
    tellStores(20'000);
    EXPECT_TRUE(pilot.get<Widget>("anniu2").enabled());
}

TEST_P(ResourceListWindowTest, ClosesWhenItsPlotIsTaken) {
    auto& letter = open<BaseWindow>(WindowTabs{}, "Half a letter");
    show(201);
    // A change on another plot must leave the window open.
    tellOf(202, 0);
    EXPECT_EQ(DialogManager->topDialog(), DialogManager->find<ResourceListWindow>());
    pb::SseCityBuild late;
    late.set_id(201);
    server.send(late);
    // A building of level 0 takes the plot too, since the window looks at the type there and not
    // at the level.
    tellOf(201, 0);
    EXPECT_EQ(DialogManager->topDialog(), &letter);
}

INSTANTIATE_TEST_SUITE_P(Screens, ResourceListWindowTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
