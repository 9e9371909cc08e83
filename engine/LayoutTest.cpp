/*
 * Checks layout texts from reading to placed widgets: each test makes a headless stage, builds
 * from a text and compares frames, texts, states or the lines in the log. The stage comes first
 * because a Layout isn't handed one, and the look is read before the texts that name its skins and
 * types. Layout texts count y from the top but frames count it from the bottom, so expected places
 * are given one way or the other.
 */
#include "engine/Layout.h"

#include <gmock/gmock.h>

#include "engine/CheckBox.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "host/testing/LogCapture.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The skin "plain" must stay without a colour for texts, and no skin may be called "dork": tests
// below rely on both.
const char* const look = R"(
color ink800 #222F4D
color paper #FFFBF0
color rose #CF4C40
font text NotoSansCJK-Bold.ttc 2
type row text 24 -
type title text 36 rose
skin dark res/none.png text=paper
skin plain res/none.png
skin ground res/none.png
skin picture res/none.png
)";

// From the upper left corner of the screen, as layouts count.
Rect place(const Node* node) {
    // Turns an upper edge measured from below into a distance from the top: on a stage 960 high, a
    // frame with y 876 and height 84 has its top at 960 and so gets y 0.
    const Rect frame = node->screenFrame();
    return {frame.x, stage().height() - frame.top(), frame.width, frame.height};
}

TEST(LayoutTest, FitsEveryScreen) {
    const char* const text = R"(
panel window 0 0 640 960
  panel bar 0 0 640 84
    button close 562 8 68 64
  image scenery 0 84 100 876 stretch=height
  panel page 10 158 620 792 stretch=height
    panel rows 20 20 580 680 stretch=height
    image middle 260 346 100 100 stick=middle
    button sail 316 708 284 72 stick=bottom
  panel dialog 40 400 560 160 stick=middle anchor=0.5,0.5
  panel veil 0 0 640 960 stretch=both z=-1
)";
    // The stage is 640 units wide whatever its pixels, so its height in units is height * 640 /
    // width: 2048 * 640 / 1536 = 853.33. The last number is the difference from the 960 in the
    // layout, here -106.67.
    struct {
        int width, height;
        float screen, more;
    } const screens[] = {{640, 960, 960, 0}, {1536, 2048, 853.33f, -106.67f}, {720, 1600, 1422.22f, 462.22f}};
    for (const auto& [width, height, screen, more] : screens) {
        Stage stage({.width = width, .height = height, .headless = true});
        stage.theme().read(look, "look");
        Node& window = stage.root().add(Layout(text, "window").build());
        // These are places on the screen, so children include the offset of their parents: sail is
        // at 158 + 708 = 866. What sticks to the bottom moves by all of more, what sticks to the
        // middle by half of it, and what stretches keeps its upper edge and grows.
        const struct {
            const char* name;
            Rect place;
        } expected[] = {
            {"bar", {0, 0, 640, 84}},
            {"close", {562, 8, 68, 64}},
            {"scenery", {0, 84, 100, 876 + more}},
            {"page", {10, 158, 620, 792 + more}},
            {"rows", {30, 178, 580, 680 + more}},
            {"middle", {270, 504 + more / 2, 100, 100}},
            {"sail", {326, 866 + more, 284, 72}},
            {"dialog", {40, 400 + more / 2, 560, 160}},
            {"veil", {0, 0, 640, screen}},
        };
        for (const auto& row : expected) {
            const Rect found = place(window.find(row.name));
            EXPECT_NEAR(found.x, row.place.x, 0.1) << row.name << " " << height;
            EXPECT_NEAR(found.y, row.place.y, 0.1) << row.name << " " << height;
            EXPECT_NEAR(found.width, row.place.width, 0.1) << row.name << " " << height;
            EXPECT_NEAR(found.height, row.place.height, 0.1) << row.name << " " << height;
        }
    }
}

TEST(LayoutTest, AColumnGivesAPaintingWhatTheOthersLeaveOver) {
    Stage stage({.width = 640, .height = 960, .headless = true});
    stage.theme().read(look, "look");
    host::LogCapture log;  // the pictures are missing
    const auto column = Layout(R"(
column page 0 0 640 852 gap=10 edge=20
  painting view 30 20 580 200 stretch=height
  panel card 30 20 580 100
  panel place 30 130 580 620 stretch=height
    scroll rows 0 0 580 620 stretch=height
  button sail 30 760 284 72 stick=bottom
)",
                               "column")
                            .build();
    // The painting gets what remains after 20 at either edge, the button's 72, the other parts and
    // gaps of 10: 1314 - 40 - 72 - 100 - 300 - 30 = 772. At 700 only 158 would remain, so the
    // painting is hidden, and its height and one gap go to the panel place: 300 + 158 + 10 = 468.
    const struct {
        const char* what;
        float height, rows;
        bool hasCard, hasPlace;
        float view, place;  // the heights that they get; 0 if hidden
    } cases[] = {
        {"few rows on a tall screen", 1314, 300, true, true, 772, 300},
        {"few rows on a small one", 852, 300, true, true, 310, 300},
        {"no room but for a strip", 700, 300, true, true, 0, 468},
        {"more rows than fit", 852, 2000, true, true, 0, 620},
        {"a row has come", 852, 320, true, true, 290, 320},
        {"what is hidden takes no room", 852, 320, false, true, 400, 320},
        {"nothing can grow", 300, 400, true, false, 0, 0},
    };
    // All cases share one column, so each sets everything anew, and a painting hidden in one case
    // has to come back in a later one.
    for (const auto& [what, height, rows, hasCard, hasPlace, view, place] : cases) {
        SCOPED_TRACE(what);
        column->setSize({640, height});
        column->find<ScrollView>("rows")->setContentSize({580, rows});
        column->find<Widget>("card")->setVisible(hasCard);
        column->find<Widget>("place")->setVisible(hasPlace);
        // Walks down from the upper edge, with y counted from below. Hidden parts are skipped
        // before top moves, so they take neither height nor gap.
        float top = height - 20;
        for (const auto& [name, expected] :
             {std::pair("view", view), {"card", hasCard ? 100.f : 0}, {"place", place}}) {
            const Node* part = column->find(name);
            EXPECT_EQ(part->visible(), expected > 0) << name;
            if (!part->visible()) continue;
            EXPECT_NEAR(part->size().height, expected, 0.1) << name;
            EXPECT_NEAR(part->frame().top(), top, 0.1) << name;
            top -= expected + 10;
        }
        EXPECT_EQ(column->find("sail")->frame().y, 20) << "stays at the bottom";
    }
}

TEST(LayoutTest, AColumnSharesItsHeightEvenly) {
    Stage stage({.width = 640, .height = 960, .headless = true});
    stage.theme().read(look, "look");
    host::LogCapture log;  // the pictures are missing
    // Both rows grow alike: (150 - 10) / 2 = 70 each, but no more than 100 with most=100. At 300
    // this leaves 300 - 200 - 20 = 80, too little for the painting, and the rows stand at the top
    // unless the line says bottom.
    const struct {
        const char* more;
        float height;
        std::vector<Rect> places;  // of both rows
    } cases[] = {
        {"most=100", 150, {{0, 80, 200, 70}, {0, 0, 200, 70}}},
        {"most=100", 300, {{0, 200, 200, 100}, {0, 90, 200, 100}}},
        {"most=100 bottom", 300, {{0, 110, 200, 100}, {0, 0, 200, 100}}},
        {"", 300, {{0, 155, 200, 145}, {0, 0, 200, 145}}},
    };
    for (const auto& [more, height, places] : cases) {
        const auto column = Layout("column rows 0 0 200 200 gap=10 " + std::string(more) + R"(
  painting view 0 0 200 200 stretch=height
  panel first 0 0 200 50 stretch=height
  panel second 0 0 200 50 stretch=height
)",
                                   "column")
                                .build();
        column->setSize({200, height});
        EXPECT_EQ(column->find("first")->frame(), places[0]) << more << " " << height;
        EXPECT_EQ(column->find("second")->frame(), places[1]) << more << " " << height;
        EXPECT_FALSE(column->find("view")->visible()) << "too little is left for it";
        if (*more == 0) continue;
        column->setSize({200, 400});
        EXPECT_EQ(column->find("view")->size().height, 180) << more;
    }
}

TEST(LayoutTest, SetsWhatTheLineSays) {
    Stage stage({.headless = true});
    stage.theme().read(look, "look");
    host::LogCapture log;  // the pictures are missing
    // Marks what has been looked up: a bare word such as KV_Level is a key and comes out in angle
    // brackets, while the quoted sign must come out as written.
    stage.layouts().text = [](std::string_view key) { return "<" + std::string(key) + ">"; };
    const Layout layout(R"(
# Names may hold blanks, and may repeat.
panel window 0 0 640 100 skin=dark
  label "Label _dengji" 0 0 100 30 text=KV_Level
  label Label 0 30 100 30 text="×" color=rose title centre top
  panel inner 0 0 0 0 skin=plain hidden
    label Label 0 0 100 30 opacity=40 rotation=90 scale=-1,1
  button - 0 0 100 64 disabled touch=no text=KV_Go
  checkbox tab 0 0 100 64 selected clip
)",
                        "window");
    // Builds twice from one Layout, as building must not use up what was read.
    for (const auto& window : {layout.build(), layout.build()}) {
        const Label* level = window->find<Label>("Label _dengji");
        EXPECT_EQ(level->text(), "<KV_Level>");
        EXPECT_EQ(level->style().color, (Color{0xFF, 0xFB, 0xF0, 255})) << "of the skin below it";
        const Label* sign = window->find<Label>("Label");
        EXPECT_EQ(sign->text(), "×") << "the nearest of that name";
        EXPECT_EQ(sign->style().size, 36);
        const Label* inner = window->find("inner")->find<Label>("Label");
        EXPECT_EQ(inner->style().color, level->style().color)
            << "this skin has no colour for texts, so the one around it holds";
        EXPECT_EQ(inner->opacity(), 40);
        EXPECT_EQ(inner->rotation(), 90);
        EXPECT_EQ(inner->scale(), (Vec2{-1, 1}));
        EXPECT_FALSE(inner->shown());
        // A name written as - in the layout is empty in the widget.
        const Button* button = window->find<Button>("");
        EXPECT_EQ(button->text(), "<KV_Go>");
        EXPECT_FALSE(button->enabled() || button->bright() || button->touchable());
        EXPECT_TRUE(window->find<CheckBox>("tab")->selected());
        EXPECT_TRUE(window->find("tab")->clips());
    }
}

// Names may repeat, and the nearest widget is found. The nodes that a scroll view has for itself don't count
// as levels.
TEST(LayoutTest, FindsTheNearestOfAName) {
    Stage stage({.headless = true});
    const auto window = Layout(R"(
panel window 0 0 640 960
  panel far 0 0 640 400
    panel further 0 0 640 400
      label Label 0 0 100 40 text="far"
  scroll list 0 400 640 400
    label Label 0 0 100 40 text="near"
)",
                               "window")
                            .build();
    // This label is two levels below the window, the other one three. If the inner node of the
    // scroll view counted, both would be at three.
    EXPECT_EQ(window->find<Label>("Label")->text(), "near");
    EXPECT_EQ(window->find("far")->find<Label>("Label")->text(), "far");
}

TEST(LayoutTest, ReportsMistakesAndGoesOn) {
    Stage stage({.headless = true});
    stage.theme().read(look, "look");
    host::LogCapture log;
    const auto window = Layout(R"(panel window 0 0 640 960
  buton ok 0 0 100 64
    label inside 0 0 100 64 text=KV_OK
  label short 0 0 100
  panel p 10 0 100 64 skin=dork z=7
  panel q 0 0 100 64 icon=sign/close stretch=up
  label r 0 0 100 64 heading
panel second 0 0 640 960)",
                               "ui/x.layout")
                            .build();
    EXPECT_THAT(
        log.lines,
        ElementsAre(HasSubstr("ui/x.layout:2: expected panel, "), HasSubstr("x.layout:4: expected KIND NAME"),
                    HasSubstr(":5: expected a skin of the look instead of \"dork\""),
                    HasSubstr(":6: a panel has no \"icon\""), HasSubstr(":6: expected stretch=width, height"),
                    HasSubstr(":7: expected left, centre"), HasSubstr(":8: expected one widget around")));
    // The child of the unknown kind is still built. No lookup is set here, so the key itself is
    // the text.
    EXPECT_EQ(window->find<Label>("inside")->text(), "KV_OK");
    // Without its four numbers the label gets the size of its parent.
    EXPECT_EQ(window->find("short")->size(), (Size{640, 960}));
    EXPECT_EQ(window->find("p")->z(), 7);
    EXPECT_EQ(window->find("second"), nullptr);

    // Comments and blank lines alone give null, as does a name without a file, which is also
    // reported with its path.
    EXPECT_EQ(Layout("# nothing\n\n", "empty").build(), nullptr);
    EXPECT_EQ(stage.layouts().build("missing"), nullptr);
    EXPECT_THAT(log.lines.back(), HasSubstr("ui/missing.layout"));
}

}  // namespace
}  // namespace engine
