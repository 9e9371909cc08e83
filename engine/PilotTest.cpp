/*
 * Tries the pilot on a small tree of widgets, a window with a button, built below the stage's
 * root. Some tests compare what the handlers recorded with the gestures that were made, others the
 * wording of errors or the time that the stage's scheduler shows. The expected times follow from
 * steps of a sixtieth of a second.
 */
#include "engine/Pilot.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/TextField.h"

namespace engine {
namespace {

class PilotTest : public testing::Test {
protected:
    // With the anchor at {0, 0}, the place names the corner from which the widget extends.
    Widget& widget(Node& parent, const char* name, Rect place) {
        auto& widget = parent.make<Widget>();
        widget.setName(name);
        widget.setAnchor({0, 0});
        widget.setSize({place.width, place.height});
        widget.setPosition(place.x, place.y);
        return widget;
    }

    // Must stand before the widgets: members are initialised in this order, and stage() needs the
    // stage that the pilot makes if there is none.
    Pilot pilot_;
    Widget& window_ = widget(stage().root(), "window", {0, 0, 640, 900});
    Widget& button_ = widget(window_, "Button_ok", {100, 100, 200, 80});
    int clicks_ = 0;
};

// If something keeps a player from tapping a button, the pilot can't tap it either, and says why.
TEST_F(PilotTest, TapsOnlyWhatAFingerCanMeet) {
    button_.onClick([&] { ++clicks_; });
    pilot_.tap("Button_ok");
    pilot_.tap("window/Button_ok");
    pilot_.tap(&button_);
    pilot_.tap(button_.toScreen({10, 10}));
    EXPECT_EQ(clicks_, 4);

    // Lies over the button, but must not stop a finger while it is hidden.
    Widget& mask = widget(stage().root(), "mask", {0, 0, 640, 960});
    mask.setTouchable(true);
    mask.setVisible(false);
    pilot_.tap("Button_ok");
    EXPECT_EQ(clicks_, 5);

    // A change stays in force for the rows after it. When the button moves off the screen, it is
    // also switched off and takes no touches, so the complaint shows which check comes first.
    const std::tuple<std::function<void()>, const char*, const char*> rows[] = {
        {[&] { mask.setVisible(true); }, "Button_ok",
         "can't be reached; a finger there meets Widget \"mask\""},
        {[&] { mask.remove(); }, "popup/Button_ok",
         "there is no \"popup/Button_ok\"; the stage shows window, Button_ok"},
        {[] {}, "window/Button_no", "Widget \"window\" shows Button_ok"},
        {[&] { button_.setEnabled(false); }, "Button_ok", "Widget \"window/Button_ok\" is switched off"},
        {[&] { button_.setTouchable(false); }, "Button_ok", "takes no touches; a finger there meets nothing"},
        {[&] { button_.setPosition(100, 2000); }, "Button_ok", "outside of the screen"},
        {[&] { window_.setVisible(false); }, "Button_ok", "is hidden with Widget \"window\""},
    };
    for (const auto& [change, target, complaint] : rows) {
        change();
        try {
            pilot_.tap(target);
            ADD_FAILURE() << "tapped in spite of: " << complaint;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(complaint));
        }
    }
    // Still 5, so no refused tap has pressed the button.
    EXPECT_EQ(clicks_, 5);
}

// The two buttons don't overlap, so a finger can meet either, and the order of drawing alone
// decides. The first click removes the popup, which leaves the second tap the button below.
TEST_F(PilotTest, TapsTheUppermostOfAName) {
    std::string tapped;
    button_.onClick([&] { tapped += "below "; });
    Widget& popup = widget(stage().root(), "popup", {0, 0, 640, 900});
    widget(popup, "Button_ok", {0, 500, 200, 80}).onClick([&] {
        tapped += "above ";
        popup.remove();
    });
    pilot_.tap("Button_ok");
    pilot_.tap("Button_ok");
    EXPECT_EQ(tapped, "above below ");
}

TEST_F(PilotTest, MovesFingersOverTime) {
    std::vector<Touch> touches;
    for (const TouchKind kind : {TouchKind::DragInside, TouchKind::DragOutside, TouchKind::UpOutside})
        button_.on(kind, [&](const Touch& touch) { touches.push_back(touch); });
    pilot_.drag("Button_ok", {300, 0}, 0.5f);
    // 30 moves in 0.5 s and one UpOutside, since the finger ends 300 to the side of the middle of
    // a button 200 wide. The 12 steps of rest add no touch, but bring the time to 42 steps, which
    // is 0.7 s.
    ASSERT_EQ(touches.size(), 31u);
    EXPECT_EQ(touches[29].point - touches[0].start, (Vec2{300, 0}));
    EXPECT_NEAR(stage().scheduler().now(), 0.7, 0.001);
    EXPECT_NEAR(host::getTimer(), 700, 1);
}

TEST_F(PilotTest, Types) {
    auto& field = window_.make<TextField>();
    field.setName("account");
    field.setPosition(300, 600);
    field.setSize({300, 60});
    pilot_.type("account", "Ann 城");
    EXPECT_EQ(field.text(), "Ann 城");
    // Lets the tap itself succeed, so that the error comes from the missing text field.
    button_.setTouchable(true);
    EXPECT_THROW(pilot_.type("Button_ok", "no"), std::runtime_error);
}

TEST_F(PilotTest, WaitsUntilSomethingIsSo) {
    window_.after(1, [&] { button_.setVisible(false); });
    EXPECT_TRUE(pilot_.until([&] { return !pilot_.sees("Button_ok"); }));
    // 60 steps, then 30 more below. The tolerance is far smaller than a step, so one step too many
    // would fail.
    EXPECT_NEAR(stage().scheduler().now(), 1, 0.001);
    EXPECT_FALSE(pilot_.until([&] { return pilot_.sees("Button_ok"); }, 0.5f));
    EXPECT_NEAR(stage().scheduler().now(), 1.5, 0.001);
}

TEST_F(PilotTest, TakesPictures) {
    // Otherwise a picture from an earlier run would let the test pass.
    std::filesystem::remove("build/pictures/test/pilot.png");
    pilot_.picture("test/pilot");
    EXPECT_TRUE(std::filesystem::exists("build/pictures/test/pilot.png"));
}

}  // namespace
}  // namespace engine
