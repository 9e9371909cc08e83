/*
 * Sends touches to buttons and reads their state from the colour of the text. The skins give each
 * state a colour of its own, so no pictures are needed. Releases are delayed, so the tests must
 * let time pass with pilot_.wait() before they see the normal look again.
 */
#include "engine/Button.h"

#include <gmock/gmock.h>

#include "engine/CheckBox.h"
#include "engine/Pilot.h"
#include "engine/Theme.h"
#include "engine/Touches.h"
#include "host/testing/LogCapture.h"

namespace engine {
namespace {

class ButtonTest : public testing::Test {
protected:
    ButtonTest() {
        host::LogCapture missingPictures;
        stage().theme().read(R"(
color up #000001
color down #000002
color off #000003
color on #000004
skin button none.png text=up down=button_down disabled=button_off
skin button_down none.png text=down
skin button_off none.png text=off
skin button_on none.png text=on
)",
                             "look");
    }

    template <class T>
    T& make() {
        host::LogCapture missingPictures;
        T& button = stage().root().make<T>();
        button.setPosition(320, 480);
        button.setSize({200, 72});
        button.setSkin("button");
        button.setText("OK");
        return button;
    }
    // The blue part tells the looks apart: 1 is normal, 2 pressed, 3 disabled and 4 selected.
    static int colorOf(const Button& button) { return button.find<Label>("")->style().color.b; }

    Pilot pilot_;
};

TEST_F(ButtonTest, LooksPressedForAMomentAfterATap) {
    auto& button = make<Button>();
    Touches& touches = stage().touches();
    EXPECT_EQ(colorOf(button), 1);
    touches.down(0, {320, 480});
    EXPECT_EQ(colorOf(button), 2);
    touches.move(0, {320, 800});
    EXPECT_EQ(colorOf(button), 1) << "the finger has left it";
    touches.move(0, {320, 480});
    touches.up(0, {320, 480});
    EXPECT_EQ(colorOf(button), 2);
    // A release takes 0.08 seconds: after 0.05 the button still looks pressed, after 0.1 no
    // longer.
    pilot_.wait(0.05f);
    EXPECT_EQ(colorOf(button), 2);
    pilot_.wait(0.05f);
    EXPECT_EQ(colorOf(button), 1);
    button.setBright(false);
    EXPECT_EQ(colorOf(button), 3);

    touches.down(0, {320, 480});
    touches.up(0, {320, 480});
    // The release is still waiting when the button goes, and must not reach it.
    button.remove();
    pilot_.wait(0.2f);
}

TEST_F(ButtonTest, CheckBoxesStay) {
    auto& box = make<CheckBox>();
    box.setSelectedSkin("button_on");
    std::vector<bool> changes;
    box.onChange([&](bool selected) { changes.push_back(selected); });
    // This does not call the handler, so the first change recorded is the false of the first tap.
    box.setSelected(true);
    EXPECT_EQ(colorOf(box), 4);
    pilot_.tap(&box);
    pilot_.wait(0.1f);
    EXPECT_EQ(colorOf(box), 1);
    pilot_.tap(&box);
    EXPECT_THAT(changes, testing::ElementsAre(false, true));
    // The handler removes the box during its own touch, after which no click may follow.
    box.onChange([&](bool) { box.remove(); });
    box.onClick([] { ADD_FAILURE() << "called on a box that is gone"; });
    pilot_.tap(&box);
}

}  // namespace
}  // namespace engine
