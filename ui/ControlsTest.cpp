/*
 * Tests the controls of a window through real taps and typing: the choice of a number, check boxes
 * and text fields, and the flow and colours of words. The fixture writes a layout and a phrase,
 * opens a window without tabs and fills its page, on which all the tests then work. Handlers note
 * what they are told in a list, so the tests can check the order and the absence of calls as well
 * as the values.
 */
#include <gmock/gmock.h>

#include "engine/CheckBox.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/TextField.h"
#include "engine/TextInput.h"
#include "ui/BaseWindow.h"
#include "ui/ColoredText.h"
#include "ui/HowMany.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

// The tests find these controls by name. The hidden label stands amid the others to show that
// flow() leaves no room for it.
const char* const controls = R"(
panel page 0 0 640 792
  panel order 30 22 580 100 skin=row
    button Button_jian 12 16 68 68 skin=btn_secondary icon=sign/minus
    slider Slider 92 34 220 32
    button Button_jia 324 16 68 68 skin=btn_secondary icon=sign/plus
    input soilderNum 404 16 96 68 skin=field content=number most=4 centre
  checkbox all 30 132 280 64 skin=btn_secondary on=btn_primary text="All of them"
  input name 330 132 280 64 skin=field hint="Your name"
  panel words 30 220 580 100 skin=row
    label - 0 0 10 30 text="Each lord"
    label - 0 0 10 30 text="who has joined an alliance"
    label hidden 0 0 10 30 text="unseen" hidden
    label - 0 0 10 30 text="gets"
    label - 0 0 10 30 text="five gems a day"
  label news 30 420 580 0 row
)";

struct ControlsTest : UiTest, testing::WithParamInterface<engine::StageSettings> {
    // Both files must be written before they are read: the phrase by reload(), the layout by
    // fillWith().
    ControlsTest() : UiTest(GetParam()) {
        (void)host::writeFile("ui/controls.layout", controls);
        (void)host::writeFile(
            "locales/en/controls.txt",
            "KV_Robbed\t[rose700]{1}[/] has taken [leaf700]{2} food[/] and [all] your gold.\n");
        LanguageManager->reload();
        page = open<BaseWindow>(WindowTabs{}, "Controls").view("Panel_neirong").fillWith("controls");
        // The window slides in for 0.3 seconds; taps are aimed at places on the screen, so it has
        // to be at rest first.
        pilot.wait(0.5f);
    }
    View page;
};

TEST_P(ControlsTest, HowMany) {
    std::vector<int> told;
    const HowMany soldiers(page, 100, [&](int number) { told.push_back(number); });
    const auto& slider = page.get<engine::Slider>("Slider");
    // Stays 20 away from either end of the bar. On one 220 wide, 0 taps at 20, 0.5 at 110 and 1 at
    // 200.
    const auto slideTo = [&](float part) {
        const engine::Rect bar = slider.screenFrame();
        pilot.tap(engine::Vec2{bar.x + 20 + (bar.width - 40) * part, bar.centre().y});
    };
    slideTo(0.5f);
    const int half = soldiers.number();
    EXPECT_NEAR(half, 50, 1);
    pilot.tap("Button_jia");
    pilot.tap("Button_jian");
    EXPECT_THAT(told, ElementsAre(half, half + 1, half));
    const float knob = slider.percent();
    pilot.tap("Button_jian");
    // With 100 to choose from, a step is about one per cent, hence the tolerance of 1.1.
    EXPECT_NEAR(slider.percent(), knob, 1.1) << "a step is a step on the slider too";
    soldiers.choose(99);
    pilot.tap("Button_jia");
    EXPECT_EQ(soldiers.number(), 100);
    slideTo(1);
    EXPECT_EQ(soldiers.number(), 100);
    slideTo(0);
    EXPECT_EQ(soldiers.number(), 1);
    pilot.picture("controls_" + std::to_string(GetParam().width));

    // Each row goes on from the text the last one left: "7" after "0" reads "07", and "999" after
    // that exceeds the limit and becomes "100". An empty field or a 0 stays as typed while the
    // number counts as 1.
    const struct {
        const char *typed, *shown;
        int number;
    } cases[] = {{"30", "30", 30}, {"\b\b", "", 1},     {"0", "0", 1},
                 {"7", "07", 7},   {"999", "100", 100}, {"\n", "100", 100}};
    pilot.tap("soilderNum");
    engine::stage().textInput().press(engine::EditKey::SelectAll);
    for (const auto& row : cases) {
        for (const char key : std::string_view(row.typed))
            if (key == '\b')
                engine::stage().textInput().press(engine::EditKey::Backspace);
            else if (key == '\n')
                engine::stage().textInput().enter();
            else
                engine::stage().textInput().type(std::string(1, key));
        EXPECT_EQ(page.textOf("soilderNum"), row.shown);
        EXPECT_EQ(soldiers.number(), row.number) << row.shown;
    }

    pilot.tap("soilderNum");
    engine::stage().textInput().press(engine::EditKey::SelectAll);
    engine::stage().textInput().press(engine::EditKey::Backspace);
    // Sets the same limit again while the field is empty. Had that written the number 1 into it,
    // typing 12 could make 112, which the limit would turn into 100.
    soldiers.setLimit(100);
    engine::stage().textInput().type("12");
    EXPECT_EQ(soldiers.number(), 12) << "news mustn't write into what he types";
    soldiers.choose(100);

    // A limit below the choice pulls it down from 100 to 40 and reports that; the slider's end now
    // stands for 40.
    soldiers.setLimit(40);
    EXPECT_EQ(told.back(), 40);
    EXPECT_EQ(slider.percent(), 100);
    soldiers.choose(30);
    soldiers.setLimit(80);
    EXPECT_EQ(soldiers.number(), 30) << "a higher limit doesn't change the choice";
    // Even with nothing to choose from the number is 1, so it can't tell a caller that there is
    // nothing; the slider is disabled instead.
    soldiers.setLimit(0);
    EXPECT_EQ(soldiers.number(), 1);
    EXPECT_FALSE(slider.enabled());
}

TEST_P(ControlsTest, TellWhatThePlayerDoes) {
    std::vector<std::string> told;
    page.onCheck("all", [&](bool selected) { told.push_back(selected ? "all" : "some"); });
    page.onType("name", [&](const std::string& name) { told.push_back(name); });
    page.onTyped("name", [&](const std::string& name) { told.push_back(name + "."); });
    // Changes made by code must not reach the handlers, which are there for what the player does.
    page.check("all");
    page.text("name", "Al");
    EXPECT_THAT(told, ElementsAre());
    pilot.tap("all");
    EXPECT_FALSE(page.get<engine::CheckBox>("all").selected());
    page.startTyping("name");
    // Puts the cursor behind "Al", so that "do" makes "Aldo".
    engine::stage().textInput().press(engine::EditKey::End);
    engine::stage().textInput().type("do");
    // A tap beside the field ends the typing, and only then does onTyped report.
    pilot.tap(engine::Vec2{320, 10});
    EXPECT_THAT(told, ElementsAre("some", "Aldo", "Aldo."));
    // Enter reports the finished text too, before it presses the box. So "all" comes last here,
    // and "Aldo." once the box is disabled.
    page.onEnter("name", [&] { page.press("all"); });
    pilot.type("name", "\n");
    EXPECT_EQ(told.back(), "all");
    page.enable("all", false);
    pilot.type("name", "\n");
    EXPECT_EQ(told.back(), "Aldo.") << "what takes no taps isn't pressed either";
    // A handler may take its own field away.
    page.onType("name", [&](const std::string&) { page.get("name").remove(); });
    pilot.type("name", "x");
    EXPECT_FALSE(page.find("name"));
}

TEST_P(ControlsTest, WordsFlowAndHaveColours) {
    const float top = page.get("words").frame().top();
    page.flow("words");
    std::vector<std::pair<int, int>> places;
    for (const auto& child : page.get("words").children())
        if (child->visible())
            places.emplace_back(child->frame().x > 0,
                                std::lround(page.get("words").size().height - child->frame().top()));
    EXPECT_THAT(places, ElementsAre(std::pair(0, 0), std::pair(1, 0), std::pair(1, 0), std::pair(0, 35)));
    // The second line begins at 35 and is 30 high, which makes 65.
    EXPECT_EQ(page.get("words").size().height, 65);
    EXPECT_EQ(page.get("words").frame().top(), top) << "its upper edge stays";

    // The name carries marks of its own, which must appear as plain text, as must "[all]", which
    // is no colour.
    page.text("news", ColoredText("KV_Robbed", "[leaf700]Sir Al[/]", 1200).add(" Now!", "brass700"));
    EXPECT_EQ(page.textOf("news"), "[leaf700]Sir Al[/] has taken 1200 food and [all] your gold. Now!");
    // The width in the name keeps the pictures of different screens apart.
    pilot.picture("controls_words_" + std::to_string(GetParam().width));
}

INSTANTIATE_TEST_SUITE_P(Screens, ControlsTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
