/*
 * Puts the three waiting overlays through their life on each screen that allScreens() gives. The
 * tests look from outside: a touch probe tells whether a mask is up, the children of
 * Layer::Waiting tell how many overlays are left, and the pilot lets time pass and looks for the
 * spinner. The waits are measured against the timers in Loading.cpp, so both have to change
 * together.
 */
#include "ui/Loading.h"

#include <optional>

#include "engine/Touches.h"
#include "ui/AlertMsg.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using engine::Vec2;

class LoadingTest : public UiTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    LoadingTest() : UiTest(GetParam()) {}

    static bool touchGetsThrough() { return !engine::stage().touches().find({320, 300}); }
    size_t overlays(Layer layer) const { return (*Layers)[layer].children().size(); }
};

TEST_P(LoadingTest, WaitsWithAndWithoutMask) {
    RequestLoading waiting;
    EXPECT_TRUE(touchGetsThrough());
    struct Row {
        std::vector<bool> shows;  // with the mask or without
        bool masked;
    };
    // A mask outlasts a later show(false), as the third row has it. The last row repeats the first
    // to see that hide() took the mask away with its overlay.
    for (const Row& row :
         {Row{{false}, false}, {{false, true}, true}, {{true, false}, true}, {{false}, false}}) {
        for (const bool masked : row.shows) waiting.show(masked);
        EXPECT_EQ(touchGetsThrough(), !row.masked);
        EXPECT_EQ(overlays(Layer::Waiting), 1);
        EXPECT_FALSE(pilot.sees("anim_itemb"));
        pilot.wait(0.5f);
        EXPECT_TRUE(pilot.sees("anim_itemb"));
        waiting.hide();
        waiting.hide();
        EXPECT_TRUE(touchGetsThrough());
        EXPECT_EQ(overlays(Layer::Waiting), 0);
    }
}

TEST_P(LoadingTest, OneThingTellsThatTheGameIsBusy) {
    RequestLoading waiting;
    waiting.show();
    pilot.wait(0.5f);
    std::optional<Sceneloading> connecting(std::in_place);
    EXPECT_FALSE(pilot.sees("anim_itemb"));
    // The second overlay makes its spinner while the swordsman runs, so that one has to be hidden
    // as soon as it is made.
    waiting.hide();
    waiting.show();
    pilot.wait(0.5f);
    EXPECT_FALSE(pilot.sees("anim_itemb"));
    connecting.reset();
    EXPECT_TRUE(pilot.sees("anim_itemb"));
}

TEST_P(LoadingTest, CoversTheScreen) {
    std::optional<FullScreenloading> loading(std::in_place);
    pilot.wait(0.7f);
    const auto background = View((*Layers)[Layer::Waiting]).get("bg").screenFrame();
    EXPECT_LE(background.y, 0);
    EXPECT_GE(background.top(), engine::stage().height());
    EXPECT_FALSE(touchGetsThrough());
    loading.reset();
    EXPECT_EQ(overlays(Layer::Waiting), 0);
}

TEST_P(LoadingTest, LocksNobodyOut) {
    const auto answers = [this] {
        pilot.wait(0.5f);
        pilot.tap(AlertMsg->getConfirm());
        pilot.wait(0.5f);
        return !AlertMsg->openBox();
    };
    RequestLoading waiting;
    std::optional<Sceneloading> connecting;
    const std::function<void()> masks[] = {[&] { waiting.show(true); }, [&] { connecting.emplace(); }};
    for (const auto& mask : masks) {
        AlertMsg->showDialog("Before");
        mask();
        EXPECT_TRUE(answers());
        AlertMsg->showDialog("Meanwhile");
        EXPECT_TRUE(answers());
        EXPECT_FALSE(touchGetsThrough());
        // The request's mask ends after 15 seconds and the cover after 30, so 31 are enough for
        // both.
        EXPECT_TRUE(pilot.until(touchGetsThrough, 31));
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, LoadingTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
