#include "ui/BaseWindow.h"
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
    EXPECT_EQ(window.inits, (std::vector{1, 2}));
    EXPECT_EQ(window.choices, (std::vector<std::pair<int, int>>{{1, 1}, {2, 1}}));
}

TEST_F(WindowTest, SafeClicksCountOnceEvenWhenBoundAnew) {
    auto& window = open<SampleWindow>(WindowTabs{{"Ships", "Sailors"}});
    pilot.wait(0.5f);
    int sent = 0;
    const auto bind = [&] { window.onSafeClick("ImageView", [&] { ++sent; }); };
    bind();
    pilot.tap("ImageView");
    bind();
    pilot.tap("ImageView");
    EXPECT_EQ(sent, 1);
    pilot.wait(1.3f);
    pilot.tap("ImageView");
    EXPECT_EQ(sent, 2);
}

// An answer of the server may come when its window has closed.
TEST_F(WindowTest, WhoHasClosedMayStillBeSpokenTo) {
    auto& window = open<SampleWindow>(WindowTabs{});
    const View view = window.view("Panel_neirong");
    window.close();
    pilot.wait(1);
    ASSERT_FALSE(view);
    view.text("name", "Osprey");
    view.placeBehind("name", "level");
    view.fitHeight("panel", "scroll");
    view.fitWidth("panel", "name");
    EXPECT_EQ(view.textOf("name"), "");
}

}  // namespace
}  // namespace korvalt
