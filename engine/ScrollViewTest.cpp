/*
 * Checks how scrolled things move: first a Fling alone, stepped by hand, then ScrollView, ListView
 * and PageView on a stage, where a Pilot taps, drags and flings and lets time pass. The fixture's
 * fill() puts ten buttons into a view, and each writes its index into clicked_, so that a test can
 * tell a click from a drag. Offsets grow downwards, but positions and the ways of a finger grow
 * upwards: a finger that moves up makes the offset larger.
 */
#include "engine/ScrollView.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/Button.h"
#include "engine/ListView.h"
#include "engine/Pilot.h"
#include "engine/ProgressBar.h"
#include "engine/Touches.h"

namespace engine {
namespace {

// The numbers are what a thumb expects of a list, not what the code happens to do.
TEST(FlingTest, MovesAsUnderAFinger) {
    // Each drag is followed by a step, so `speed` is the way per step. The `still` steps are a
    // finger that rests on the list before it lets go.
    const auto flick = [](Fling& fling, float speed, int still) {
        fling.grab();
        for (int i = 0; i < 6; ++i) {
            fling.drag(speed);
            fling.step();
        }
        for (int i = 0; i < still; ++i) fling.step();
        fling.letGo();
    };
    // The limit makes a fling that never comes to rest fail the test instead of hanging it.
    const auto run = [](Fling& fling) {
        int steps = 0;
        while (!fling.rests() && steps < 1000) {
            fling.step();
            ++steps;
        }
        return steps;
    };
    Fling fling;
    fling.setRange(0, 10000, 800);

    flick(fling, 20, 0);  // 1200 units a second
    EXPECT_EQ(fling.place(), 120);
    // Asked right after letting go, before the first free step: it has to foretell where the run
    // will end.
    const float aim = fling.aim();
    const int steps = run(fling);
    EXPECT_NEAR(fling.place(), 700, 50);
    EXPECT_NEAR(fling.place(), aim, 10) << "where it said it would end";
    EXPECT_NEAR(steps, 130, 30);

    const float before = fling.place();
    flick(fling, 20, 6);
    run(fling);
    EXPECT_EQ(fling.place(), before + 120) << "a finger that has stopped doesn't throw it";

    fling.setPlace(0);
    flick(fling, -50, 6);
    EXPECT_NEAR(fling.place(), -137, 2) << "pulled 300 beyond the end, it gives way less and less";
    fling.grab();
    EXPECT_NEAR(fling.place(), -137, 2) << "and stays there when it is caught";
    fling.letGo();
    // It would end above 0 if the fling swung past the end, and below 0 if the 60 steps, one
    // second, didn't suffice for the way back.
    float highest = -137;
    for (int i = 0; i < 60; ++i) {
        fling.step();
        highest = std::max(highest, fling.place());
    }
    EXPECT_EQ(highest, 0) << "back without swinging";
    EXPECT_TRUE(fling.rests());

    fling.setPlace(300);
    // The finger takes it from 300 to 60. It then reaches the end by its own speed, goes past it
    // and comes back.
    flick(fling, -40, 0);
    float lowest = 0;
    while (!fling.rests()) {
        fling.step();
        lowest = std::min(lowest, fling.place());
    }
    EXPECT_NEAR(lowest, -70, 20) << "running into an end";
    EXPECT_EQ(fling.place(), 0);

    fling.glide(600, 0.3f);
    // 0.3 seconds are 18 steps, at 60 steps a second.
    EXPECT_EQ(run(fling), 18);
    EXPECT_EQ(fling.place(), 600);

    fling.setBounces(false);
    fling.setPlace(50);
    // Six drags of -40 would lead from 50 to -190. Without bouncing the place stops at 0 even
    // under the finger.
    flick(fling, -40, 0);
    EXPECT_EQ(fling.place(), 0);
    run(fling);
    EXPECT_EQ(fling.place(), 0);
}

class ScrollViewTest : public testing::Test {
protected:
    // Ten rows of 100 with a button each.
    void fill(ScrollView& view) {
        view.setName("view");
        view.setSize({600, 500});
        for (int i = 0; i < 10; ++i) {
            auto& row = view.content().make<Button>();
            row.setName("row" + std::to_string(i));
            row.setAnchor({0, 0});
            row.setSize({600, 100});
            // The content is 500 high at this point, so row 0 lies at 400, right under the upper
            // edge, and the rows from 5 on lie below 0. As they stick to the upper edge, they move
            // up when the content grows: at 1000, row 0 stands at 900 and row 9 at 0.
            row.setPosition(0, 400 - 100 * static_cast<float>(i));
            row.setStick(Stick::Low, Stick::High);
            row.onClick([this, i] { clicked_ = i; });
        }
    }

    Pilot pilot_;
    // The row clicked last; -1 is no row's index and means none.
    int clicked_ = -1;
};

TEST_F(ScrollViewTest, IsDraggedByTheButtonsInIt) {
    auto& view = stage().root().make<ScrollView>();
    fill(view);
    view.fitContent();
    ASSERT_EQ(view.contentSize(), (Size{600, 1000}));

    pilot_.tap("row1");
    EXPECT_EQ(clicked_, 1);
    pilot_.drag("row2", {0, 150});
    EXPECT_EQ(clicked_, 1) << "a drag is no click";
    pilot_.wait(0.5f);
    EXPECT_NEAR(view.offset().y, 150, 12);
    EXPECT_FALSE(view.isMoving());

    pilot_.fling("row4", {0, 120});
    pilot_.wait(0.1f);
    EXPECT_TRUE(view.isMoving());
    // The list still runs when this is read and gets a little further before the tap holds it,
    // hence the wide tolerance below.
    const float caught = view.offset().y;
    pilot_.tap(Vec2{300, 250});
    pilot_.wait(1);
    EXPECT_EQ(clicked_, 1) << "a tap on a running list stops it and no more";
    EXPECT_NEAR(view.offset().y, caught, 25);

    // Beyond the end: 1000 of content in a view of 500 leaves 500 to scroll.
    view.scrollTo({0, 1000}, 0.3f);
    pilot_.wait(0.31f);
    EXPECT_EQ(view.offset().y, 500);
    // Row 2 spans 200 to 300 from the top and lies above what is seen, so its upper edge decides:
    // 200. Row 9 spans 900 to 1000, below the 200 to 700 seen by then, so its lower edge decides:
    // 1000 - 500 = 500.
    view.reveal(*view.find("row2"));
    EXPECT_EQ(view.offset().y, 200);
    view.reveal(*view.find("row9"));
    EXPECT_EQ(view.offset().y, 500);

    view.setDirection(ScrollView::Direction::None);
    pilot_.drag("row8", {0, -100});
    EXPECT_EQ(view.offset().y, 500);
    view.setDirection(ScrollView::Direction::Vertical);
    view.setSize({600, 700});
    EXPECT_EQ(view.offset().y, 300) << "a higher view shows no empty space behind the last row";
    view.setPosition(0, -500);
    view.setSize({600, 1200});
    EXPECT_EQ(view.find("row0")->position().y, 1100) << "what fits stands at the top";
    pilot_.drag("row1", {0, -100});
    EXPECT_EQ(view.offset().y, 0) << "and isn't dragged";
    // The content had grown to 1200 with the view. Afterwards its need of 1000 must count again,
    // not the size it was stretched to.
    view.setSize({600, 1000});
    view.setSize({600, 500});
    EXPECT_EQ(view.contentSize(), (Size{600, 1000})) << "in a low view it is as long as before";
}

TEST_F(ScrollViewTest, FollowsTheWheel) {
    auto& view = stage().root().make<ScrollView>();
    fill(view);
    view.setContentSize({600, 1000});
    const auto turn = [&](float notches) {
        stage().touches().wheel(notches, view.toScreen({300, 250}));
        pilot_.wait(0.05f);
    };
    turn(-1);
    // This notch comes 0.05 seconds after the first. Both must count in full: 2 * 90 = 180.
    turn(-1);
    pilot_.wait(1);
    EXPECT_EQ(view.offset().y, 180) << "all notches count, however quickly they come";
    turn(9);
    pilot_.wait(1);
    EXPECT_EQ(view.offset().y, 0);
}

// A slider lies in a list, and the list in a page. The direction in which the finger moves decides which of
// them it moves.
TEST_F(ScrollViewTest, LeavesOtherDirectionsToOthers) {
    auto& pages = stage().root().make<PageView>();
    pages.setSize({600, 500});
    auto& view = pages.content().make<ScrollView>();
    fill(view);
    view.fitContent();
    // A second page, so that there is one to turn to.
    auto& other = pages.content().make<Panel>();
    other.setSize({600, 500});
    auto& slider = view.find("row1")->make<Slider>();
    slider.setAnchor({0, 0});
    slider.setSize({240, 40});
    float slid = -1;
    slider.onChange([&](float percent) { slid = percent; });

    pilot_.drag(&slider, {60, 5});
    EXPECT_NEAR(slid, 80, 2);
    EXPECT_EQ(pages.offset(), Vec2{});
    // It starts on the slider but runs mostly upwards, so the list moves and the slider keeps its
    // value.
    pilot_.drag(&slider, {5, 60});
    EXPECT_NEAR(slid, 80, 2);
    EXPECT_GT(view.offset().y, 30);
    pilot_.wait(0.1f);
    pilot_.drag("row3", {-400, 30});
    pilot_.wait(0.5f);
    EXPECT_EQ(pages.page(), 1);
    EXPECT_EQ(pages.offset().x, 600);
    // 80 is far less than half a page of 600, so the speed has to turn the page, not the distance.
    pilot_.fling(Vec2{300, 250}, {80, 0});
    pilot_.wait(0.5f);
    EXPECT_EQ(pages.page(), 0) << "a short flick turns the page";
    EXPECT_EQ(clicked_, -1);
}

TEST_F(ScrollViewTest, ListsCloseTheirGaps) {
    auto& list = stage().root().make<ListView>();
    fill(list);
    list.setGap(10);
    // Ten rows of 100 and nine gaps of 10.
    EXPECT_EQ(list.contentSize().height, 1090);
    list.find<Button>("row1")->onClick([&] {
        list.find("row0")->remove();
        // The button removes itself while its own click is still being handled.
        list.find("row1")->remove();
    });
    pilot_.tap("row1");
    // Eight rows and seven gaps are left. Row 2 is now the first, at 870 - 100 = 770.
    EXPECT_EQ(list.contentSize().height, 870);
    EXPECT_EQ(list.find("row2")->position().y, 770);
    EXPECT_EQ(list.find("row9")->position().y, 0);
    list.content().removeChildren();
    EXPECT_EQ(list.contentSize().height, 500);

    auto& row = list.content().make<Widget>();
    row.setSize({100, 100});
    row.setStick(Stick::Low, Stick::High);
    list.setSize({list.size().width, 300});
    EXPECT_EQ(row.frame().y, 200) << "the first row stays on top of a list that gets lower";
}

// A row that ends where the list does would else look cut off.
TEST_F(ScrollViewTest, ShowsTheShadowOfTheLastRow) {
    auto& view = stage().root().make<ScrollView>();
    view.setSize({600, 500});
    view.setPosition(0, 100);
    auto& row = view.content().make<Panel>();
    row.setColor(white);
    row.setSize({600, 120});
    // On the stage the row reaches from 80 to 200, and the view ends at 100. Both pixels read
    // below thus lie on the white row but outside the view: 2 below its edge the row still shows,
    // 10 below it no longer does.
    row.setPosition(0, -20);
    stage().draw();
    const auto shade = [&](int height) {
        Color color;
        // SDL counts the pixels from the top, the stage its heights from the bottom.
        const SDL_Rect pixel{300, static_cast<int>(stage().height()) - height, 1, 1};
        SDL_RenderReadPixels(stage().canvas().renderer(), &pixel, SDL_PIXELFORMAT_RGBA32, &color, 4);
        return color.r;
    };
    EXPECT_EQ(shade(98), 255);
    EXPECT_EQ(shade(90), 0) << "the rest of what reaches out is cut off";
}

}  // namespace
}  // namespace engine
