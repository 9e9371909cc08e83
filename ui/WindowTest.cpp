/*
 * Plays windows through the pilot, which taps and waits as a player would, and compares what they
 * recorded or where their widgets ended up. The sample windows note each page they fill and each
 * choice of a tab, so a test can check the order as well as the number of calls. The waits matter:
 * taps are judged by the time between them, and a closed window needs a while until its widgets
 * are gone.
 */
#include "ui/Windows.h"

#include "engine/Button.h"
#include "engine/Label.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

struct SampleWindow : BaseWindow {
    explicit SampleWindow(WindowTabs tabs) : BaseWindow(std::move(tabs), "Harbour") {}
    void initPage(View, int tab) override { inits.push_back(tab); }
    void tabChosen(int tab, int subTab) override { choices.emplace_back(tab, subTab); }
    std::vector<int> inits;
    std::vector<std::pair<int, int>> choices;
};

using WindowTest = UiTest;

TEST_F(WindowTest, FillsPagesWhenTheirTabIsChosen) {
    auto& window = open<SampleWindow>(WindowTabs{{"Ships", "Sailors", "Trade"}, {"Near", "Far"}});
    window.setTabTip(2, 5);
    pilot.wait(0.5f);
    pilot.picture("window_tabs");
    pilot.tap("Panel_biaoqian1/CheckBox_2");
    pilot.tap("Panel_biaoqian1/CheckBox_2");
    // Opening chooses the first tab by itself, the first tap the second one, and the repeated tap
    // adds nothing.
    EXPECT_EQ(window.inits, (std::vector{1, 2}));
    EXPECT_EQ(window.choices, (std::vector<std::pair<int, int>>{{1, 1}, {2, 1}}));
}

// Keeps only the building of its target. The tabs asked for reach it through tabChosen.
struct HarbourWindow : SampleWindow {
    explicit HarbourWindow(const WindowTarget& about)
        : SampleWindow({{"Ships", "Sailors", "Trade"}, {"Near", "Far"}}), building(about.building) {}
    int building;
};

TEST_F(WindowTest, ShowsWhatIsAskedFor) {
    // Building 7 is the usual one here, so a target without a building gets it.
    Windows->add("HarbourWindow", opens<HarbourWindow, 7>);
    auto& usual = dynamic_cast<HarbourWindow&>(*openWindow("HarbourWindow", {.tab = 2, .subTab = 2}));
    EXPECT_EQ(usual.building, 7);
    EXPECT_EQ(usual.inits, std::vector{2}) << "the first page isn't needed";
    pilot.wait(0.5f);
    // The same building means the same window, whatever the tab: the choice arrives in `usual` as
    // {3, 1}.
    open<HarbourWindow>({.tab = 3, .building = 7});
    usual.changeTabWithIndex(3, 2);
    // Neither this call nor the one for tab 9 leaves a trace in the choices: tab 3 is chosen
    // already, and there are only three tabs.
    usual.changeTabWithIndex(3);
    usual.changeTabWithIndex(9, 2);
    pilot.tap("Panel_biaoqian1/CheckBox_1");
    EXPECT_EQ(usual.choices, (std::vector<std::pair<int, int>>{{2, 2}, {3, 1}, {3, 2}, {1, 1}}));

    // Another one comes above it, and it comes back when it is asked for again.
    auto& other = open<HarbourWindow>({.tab = 9, .building = 8});
    EXPECT_EQ(other.building, 8);
    // Tab 9 doesn't exist, so the window begins with its first.
    EXPECT_EQ(other.choices, (std::vector<std::pair<int, int>>{{1, 1}}));
    EXPECT_EQ(DialogManager->topDialog(), &other);
    pilot.wait(0.5f);
    EXPECT_EQ(openWindow("HarbourWindow"), &usual);
    pilot.wait(0.5f);
    pilot.tap("Button_guanbi");
    pilot.wait(0.5f);
    EXPECT_EQ(DialogManager->topDialog(), &other);
}

TEST_F(WindowTest, ASecondTapOnItsCrossMeansNothingBelow) {
    const auto& below = open<HarbourWindow>({.building = 7});
    pilot.wait(0.5f);
    // Remembered as a place on the screen, so that the later taps hit whichever window lies there
    // at that moment.
    const engine::Vec2 cross = pilot.get<Widget>("Button_guanbi").screenFrame().centre();
    for (const float later : {0.1f, 0.25f, 0.35f, 0.45f}) {
        auto& above = open<HarbourWindow>({.building = 8});
        pilot.wait(0.9f);
        pilot.tap(cross);
        EXPECT_FALSE(above.isOpened());
        pilot.wait(later);
        pilot.tap(cross);
        EXPECT_TRUE(below.isOpened()) << later;
        pilot.wait(0.9f);
    }
    open<HarbourWindow>({.building = 8});
    pilot.wait(0.9f);
    // The last tap comes 5 * 0.15 = 0.75 seconds after the first, beyond the 0.45 that were still
    // ignored above. Unlike safe clicks, closing needs no pause between the taps.
    for (int i = 0; i < 6; ++i) {
        pilot.tap(cross);
        pilot.wait(0.15f);
    }
    EXPECT_FALSE(DialogManager->topDialog()) << "hasty taps close one window after the other";
}

TEST_F(WindowTest, SafeClicksCountOnceEvenWhenBoundAnew) {
    auto& window = open<SampleWindow>(WindowTabs{{"Ships", "Sailors"}});
    pilot.wait(0.5f);
    int sent = 0;
    const auto bind = [&] { window.onSafeClick("ImageView", [&] { ++sent; }); };
    bind();
    pilot.tap("ImageView");
    // The new handler doesn't start a new time, which belongs to the widget.
    bind();
    pilot.tap("ImageView");
    EXPECT_EQ(sent, 1);
    pilot.wait(1.3f);
    pilot.tap("ImageView");
    EXPECT_EQ(sent, 2);
    // The last of these taps comes 8 * 0.3 = 2.4 seconds after the one that counted, but each
    // pause of 300 milliseconds is below the 400 that are asked for.
    for (int i = 0; i < 8; ++i) {
        pilot.wait(0.3f);
        pilot.tap("ImageView");
    }
    EXPECT_EQ(sent, 2) << "a row of hasty taps counts once";
}

TEST_F(WindowTest, CentresASignWithItsNumber) {
    Widget box;
    box.setSize({200, 40});
    auto& number = box.make<engine::Label>();
    number.setAnchor({0, 0});
    number.setBox({120, 40});
    auto& sign = number.make<Widget>();
    sign.setAnchor({0, 0});
    sign.setSize({20, 20});
    sign.setPosition(-24, 0);
    // The repeated text checks that centring twice leaves the number where it is.
    for (const char* text : {"5", "1234", "1234"}) {
        number.setText(text);
        View(box).centre("");
        // The sign hangs 24 to the left of its number, so the free space on the left ends there.
        // The shift is rounded, hence the tolerance of 1.
        const float left = number.frame().x - 24, right = 200 - number.frame().x - number.textSize().width;
        EXPECT_NEAR(left, right, 1) << text;
    }
    engine::Button button;
    button.setSize({200, 80});
    button.setText("Train");
    const engine::Vec2 word = button.children().front()->position();
    button.make<Widget>().setSize({20, 20});
    View(button).centre("");
    EXPECT_EQ(button.children().front()->position(), word) << "it stands in the middle already";
    EXPECT_EQ(button.children().back()->frame().centre().x, 100);
}

// An answer of the server may come when its window has closed.
TEST_F(WindowTest, WhoHasClosedMayStillBeSpokenTo) {
    auto& window = open<SampleWindow>(WindowTabs{});
    const View view = window.view("Panel_neirong");
    window.close();
    pilot.wait(1);
    // The rest only means something once the widgets are really gone.
    ASSERT_FALSE(view);
    view.text("name", "Osprey");
    view.placeBehind("name", "level");
    view.centre("panel");
    view.fitHeight("panel", "scroll");
    EXPECT_EQ(view.textOf("name"), "");
    const View row = view.view("row");
    EXPECT_FALSE(row);
    row.text("name", "Osprey");
}

}  // namespace
}  // namespace korvalt
