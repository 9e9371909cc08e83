/*
 * Sends made-up touches into the dispatcher of a stage and compares what the widgets write down
 * with the expected lines. The probes of a test share one log, and reading it empties it, so an
 * expectation covers what has happened since the last reading. Tests about delays let time pass by
 * stepping the stage. The last test needs a real window, since it feeds SDL events and checks how
 * their coordinates are converted.
 */
#include "engine/Touches.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/Stage.h"

namespace engine {
namespace {

using testing::ElementsAre;

// A widget that writes down what happens to it. If it is told to, it is dragged up and down, and pinched.
class Probe : public Widget {
public:
    // With the anchor at zero, the rect counts from the lower left of the parent: a child at {0,
    // 100} in a window at {300, 300} begins at {300, 400}.
    Probe(std::string name, Rect rect, std::vector<std::string>& log) : log_(log) {
        setName(std::move(name));
        setAnchor({0, 0});
        setPosition(rect.x, rect.y);
        setSize({rect.width, rect.height});
        setTouchable(true);
    }
    void touched(TouchKind kind, const Touch&) override {
        const char* const kinds[] = {"down", "drag", "drag outside", "up", "up outside"};
        log_.push_back(name() + " " + kinds[static_cast<size_t>(kind)]);
    }
    // Asks for the touch once the finger is more than 8 units above or below its start, however
    // far it went sideways. From 150, going to 155 isn't enough, going to 165 is.
    bool takesOver(const Touch& touch) override {
        return drags && std::abs(touch.point.y - touch.start.y) > 8;
    }
    // Returning false declines the pinch without a line in the log, so the fingers stay separate
    // touches unless another widget accepts it.
    bool pinched(float wider, Vec2) override {
        if (pinches) log_.push_back(name() + (wider > 0 ? " wider" : " closer"));
        return pinches;
    }
    bool drags = false, pinches = false;

private:
    std::vector<std::string>& log_;
};

class TouchesTest : public testing::Test {
protected:
    Probe& probe(const char* name, Rect rect, Node& parent = stage().root(), int z = 0) {
        return parent.add(std::make_unique<Probe>(name, rect, log), z);
    }
    std::vector<std::string> heard() { return std::exchange(log, {}); }
    void tap(Vec2 at) {
        touches.down(0, at);
        touches.up(0, at);
    }

    Stage stage_{{.headless = true}};
    // Has to be declared after stage_, since members are initialized in that order.
    Touches& touches = stage_.touches();
    std::vector<std::string> log;
};

TEST_F(TouchesTest, GoToTheUppermostWidget) {
    Probe& floor = probe("floor", {0, 0, 640, 960});
    Probe& late = probe("late", {100, 100, 100, 100});
    probe("behind", {100, 100, 200, 100}, stage_.root(), -1);
    Probe& window = probe("window", {300, 300, 200, 200});
    Probe& below = probe("below", {0, 0, 100, 50}, window, -1);
    Probe& wide = probe("wide", {0, 100, 400, 50}, window);
    Probe& small = probe("small", {100, 10, 20, 20}, window);
    // With a click handler, small is also found from close by. It covers {400, 310} to {420, 330},
    // and {395, 350} still finds it, but {350, 320} doesn't. On another button, as at {435, 320},
    // that one wins.
    small.onClick([] {});
    Probe& other = probe("other", {130, 0, 60, 60}, window);
    other.onClick([] {});
    Probe& hidden = probe("hidden", {0, 600, 640, 100});
    hidden.setVisible(false);
    // Added last, it would cover every point on the screen if its height weren't scaled to
    // nothing.
    Probe& flat = probe("flat", {0, 0, 640, 960});
    flat.setScale({1, 0});

    const auto names = [&](Vec2 at) {
        const Widget* widget = touches.find(at);
        return widget ? widget->name() : "";
    };
    const struct {
        Vec2 at;
        const char* name;
        const char* why;
    } cases[] = {
        {{150, 150}, "late", "what came later lies above"},
        {{250, 150}, "floor", "z below 0 lies below"},
        {{310, 310}, "window", "a child behind its parent's picture"},
        {{600, 420}, "wide", "children reach out of a parent that doesn't clip"},
        {{410, 320}, "small", "on the small button"},
        {{395, 350}, "small", "beside the small button, within a thumb"},
        {{435, 320}, "other", "on a button beside the small one"},
        {{350, 320}, "window", "too far from the small button"},
        {{50, 650}, "floor", "hidden and flattened widgets are not there"},
        {{650, 650}, "", "outside of everything"},
    };
    for (const auto& row : cases) EXPECT_EQ(names(row.at), row.name) << row.why;

    window.setClips(true);
    EXPECT_EQ(names({600, 420}), "floor") << "clipped away";
    wide.setTouchable(false);
    EXPECT_EQ(names({310, 420}), "window") << "not touchable";
    floor.setVisible(false);
    late.setVisible(false);
    below.setVisible(false);
    EXPECT_EQ(names({250, 150}), "behind");
}

// A double tap on one button must not press what the first tap brings.
TEST_F(TouchesTest, WhatHasJustComeTakesNoTap) {
    int clicks = 0;
    const auto wait = [this](int steps) {
        while (steps-- > 0) stage_.step();
    };
    Probe& first = probe("first", {100, 100, 100, 100});
    Probe& other = probe("other", {100, 400, 100, 100});
    other.onClick([&] { ++clicks; });
    const Vec2 place{150, 150};
    const std::function<void()> ways[] = {[&] { other.setPosition(100, 100); },
                                          [&] { other.setVisible(true); }};
    for (const auto& come : ways) {
        first.setVisible(true);
        first.onClick([&] {
            first.setVisible(false);
            come();
        });
        // The first round finds other at y 400 and visible, and moves it to y 100. The second
        // therefore hides it here, so that it can be shown.
        other.setVisible(other.position().y > 100);
        wait(65);
        // The first tap brings other to this place. The second, and the one 6 steps later, fall on
        // it and are refused. After 65 more steps it accepts one.
        tap(place);
        tap(place);
        wait(6);
        tap(place);
        EXPECT_EQ(clicks, 0);
        EXPECT_TRUE(touches.hasJustCome(place));
        wait(65);
        tap(place);
        EXPECT_EQ(std::exchange(clicks, 0), 1);
    }

    // A question has to be read.
    first.setVisible(true);
    other.setVisible(false);
    other.setAnswers(true);
    wait(100);
    // The click handler of the last round still stands, so this hides first and shows other. The
    // next taps come 60, 80 and 100 steps later and are refused, the later two because only 20
    // steps lie between them. After a pause of 25 a tap counts.
    tap(place);
    for (const int pause : {60, 20, 20}) {  // the last taps come late enough, but without a pause before them
        wait(pause);
        tap(place);
        EXPECT_EQ(clicks, 0);
    }
    wait(25);
    tap(place);
    EXPECT_EQ(std::exchange(clicks, 0), 1);

    // A button that goes and comes back at once, as when a list is filled again, was there all the time.
    other.setVisible(false);
    other.setVisible(true);
    // No step has run since other was hidden, so step() never sees the place without it.
    stage_.root().add(other.detach());
    tap(place);
    EXPECT_EQ(std::exchange(clicks, 0), 1);

    // The same button may have come to mean something else.
    other.comeAnew();
    // comeAnew() starts the wait again, though nothing has moved. Taps 10, 30 and 50 steps after
    // it are refused; the one at 75, which follows a pause of 25, counts.
    for (const int pause : {10, 20, 20}) {
        wait(pause);
        tap(place);
        EXPECT_EQ(clicks, 0);
    }
    wait(25);
    tap(place);
    EXPECT_EQ(clicks, 1);
}

// A player who taps a cross impatiently doesn't mean what appears below it. One who goes on slowly does.
TEST_F(TouchesTest, WhatLayBelowSomethingClosedWaitsForAFingerThatPauses) {
    int clicks = 0;
    Probe& below = probe("below", {100, 100, 100, 100});
    Probe& beside = probe("beside", {300, 100, 100, 100});
    Probe& cross = probe("cross", {100, 100, 100, 100});
    for (Probe* widget : {&below, &beside}) widget->onClick([&] { ++clicks; });
    cross.onClick([&] { cross.setVisible(false); });
    cross.setLeadsOut(true);
    // Taps the cross, and then twelve times at `place`. Returns the number of the first tap that counts, or
    // 0.
    const auto firstOf = [&](float pause, Vec2 place) {
        const auto wait = [this](float seconds) {
            for (auto steps = std::lround(seconds / Scheduler::step); steps > 0; --steps) stage_.step();
        };
        cross.setVisible(true);
        wait(3);
        tap({150, 150});
        int first = 0;
        for (int i = 1; i <= 12; ++i) {
            wait(pause);
            tap(place);
            if (std::exchange(clicks, 0) > 0 && first == 0) first = i;
        }
        return first;
    };
    // The taps come at multiples of the pause. At 0.7, those after 0.7 and 1.4 seconds are refused
    // and the third, after 2.1, counts. If below leads out as well, less is asked: at 0.1 the
    // third tap counts, only 0.3 seconds after the closing.
    const struct {
        float pause;
        bool leadsOut;
        int first;
        const char* why;
    } cases[] = {
        {0.2f, false, 0, "it hammers"},
        {0.5f, false, 0, "it doesn't look either"},
        {0.7f, false, 3, "once what was closed is forgotten"},
        {1.6f, false, 1, "it has waited"},
        {0.1f, true, 3, "one after the other is closed, however quickly it taps"},
        {0.6f, true, 1, "one after the other is closed"},
    };
    for (const auto& row : cases) {
        below.setLeadsOut(row.leadsOut);
        EXPECT_EQ(firstOf(row.pause, {150, 150}), row.first) << row.pause << ": " << row.why;
    }
    // beside was visible all the time and lies away from the cross, so it doesn't have to wait.
    EXPECT_EQ(firstOf(0.4f, {350, 150}), 1) << "a tap elsewhere is meant for what is there";

    cross.setLeadsOut(false);
    // Now the cross fills the stage, so the finger may have meant what lay behind it, and the next
    // tap there counts.
    cross.setPosition(0, 0);
    cross.setSize(stage_.size());
    EXPECT_EQ(firstOf(0.6f, {150, 150}), 1) << "a card closes wherever it is tapped";
}

TEST_F(TouchesTest, TellWhereTheFingerIs) {
    Probe& button = probe("button", {100, 100, 100, 100});
    int clicks = 0;
    button.onClick([&] { clicks += 100; });
    button.onClick([&] { ++clicks; });  // takes the place of the first

    touches.down(0, {150, 150});
    touches.move(0, {160, 150});
    touches.move(0, {300, 150});
    touches.up(0, {300, 150});
    EXPECT_THAT(heard(),
                ElementsAre("button down", "button drag", "button drag outside", "button up outside"));
    EXPECT_EQ(clicks, 0);
    // A touch that begins beside the button never becomes its own, even if it ends there.
    touches.down(0, {300, 150});
    touches.up(0, {150, 150});
    EXPECT_THAT(heard(), ElementsAre());
    tap({150, 150});
    EXPECT_THAT(heard(), ElementsAre("button down", "button up"));
    EXPECT_EQ(clicks, 1);

    button.setEnabled(false);
    tap({150, 150});
    EXPECT_THAT(heard(), ElementsAre()) << "disabled";
    button.setEnabled(true);
    for (const auto& spoil :
         std::vector<std::function<void()>>{[&] { button.setEnabled(false); },
                                            [&] { button.setVisible(false); }, [&] { touches.cancel(); }}) {
        // The touch is spoiled between down and up. The button is told once that it ended outside,
        // and up() adds neither a second line nor a click.
        touches.down(0, {150, 150});
        spoil();
        touches.up(0, {150, 150});
        EXPECT_THAT(heard(), ElementsAre("button down", "button up outside"));
        button.setEnabled(true);
        button.setVisible(true);
    }
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchesTest, SurviveWhatTheirHandlersDo) {
    Probe& window = probe("window", {0, 0, 640, 960});
    Probe& button = probe("button", {100, 100, 100, 100}, window);
    button.on(TouchKind::Down, [&](const Touch&) { button.on(TouchKind::Down, nullptr); });
    bool closed = false;
    // The handler removes its own widget and then reads its capture. A string of 100 characters
    // doesn't fit into the string object itself, so this also reads memory that would be gone if
    // the handler died with the button.
    button.onClick([&, kept = std::string(100, 'x')] {
        window.remove();
        stage_.root().removeChildren();
        closed = kept.size() == 100;
    });
    tap({150, 150});
    EXPECT_TRUE(closed);
    tap({150, 150});
    stage_.step();
    EXPECT_THAT(heard(), ElementsAre("button down", "button up"));

    // The widget goes while the finger is on it, and another takes its place.
    probe("old", {100, 100, 100, 100});
    touches.down(0, {150, 150});
    stage_.root().removeChildren();
    stage_.step();
    probe("new", {100, 100, 100, 100});
    // The touch began on old, so new gets none of it, though it lies under the finger. The removed
    // widget isn't told of the end either.
    touches.move(0, {151, 150});
    touches.up(0, {151, 150});
    EXPECT_THAT(heard(), ElementsAre("old down"));
}

TEST_F(TouchesTest, AreTakenOverByAListThatIsDragged) {
    Probe& list = probe("list", {0, 0, 640, 960});
    list.drags = true;
    Probe& row = probe("row", {0, 100, 640, 100}, list);
    // At 155 the finger has gone 5 units, and the row is dragged. At 165 it has gone 15, more than
    // the 8 the list waits for: the row's touch ends outside, and the list gets a beginning of its
    // own before the drag. Its end counts as outside although the finger is still on the list, so
    // that dragging doesn't click.
    touches.down(0, {150, 150});
    touches.move(0, {150, 155});
    touches.move(0, {150, 165});
    touches.move(0, {150, 180});
    touches.up(0, {150, 180});
    EXPECT_THAT(heard(), ElementsAre("row down", "row drag", "row up outside", "list down", "list drag",
                                     "list drag", "list up outside"));

    row.setEnabled(false);
    touches.down(0, {150, 150});
    touches.move(0, {150, 165});
    EXPECT_THAT(heard(), ElementsAre("list down", "list drag")) << "also if the row is disabled";
    touches.up(0, {150, 165});
    heard();

    row.setEnabled(true);
    touches.down(0, {150, 150});
    // The touch outlives its widget. Those around the row were remembered when it began, so the
    // list can still take over.
    row.remove();
    touches.move(0, {150, 165});
    EXPECT_THAT(heard(), ElementsAre("row down", "list down", "list drag")) << "also when the row is gone";
}

TEST_F(TouchesTest, AreHeardByListenersFirst) {
    probe("floor", {0, 0, 640, 960});
    const auto listener = [&](const char* name, bool swallows) {
        return [this, name, swallows](TouchPhase phase, const Touch&) {
            const char* const phases[] = {" began", " moved", " ended"};
            log.push_back(std::string(name) + phases[static_cast<size_t>(phase)]);
            return swallows;
        };
    };
    auto low = touches.listen(1, listener("low", false));
    auto high = touches.listen(2, listener("high", false));
    tap({5, 5});
    EXPECT_THAT(heard(),
                ElementsAre("high began", "low began", "floor down", "high ended", "low ended", "floor up"));
    // Has the same priority as high but was added later, and hears first. It keeps the touch, so
    // neither the other listeners nor the floor learn of it.
    auto middle = touches.listen(2, listener("newer", true));
    touches.down(0, {5, 5});
    touches.move(0, {6, 5});
    // Nobody hears this touch end, since the others never heard it begin.
    middle.reset();
    touches.up(0, {6, 5});
    EXPECT_THAT(heard(), ElementsAre("newer began", "newer moved"));
    low.reset();
    tap({5, 5});
    EXPECT_THAT(heard(), ElementsAre("high began", "floor down", "high ended", "floor up"));
}

TEST_F(TouchesTest, OfTwoFingersAreTwoTouchesOrAPinch) {
    Probe& map = probe("map", {0, 0, 640, 960});
    Probe& house = probe("house", {100, 100, 100, 100}, map);
    touches.down(1, {150, 150});
    touches.down(2, {250, 150});
    touches.move(1, {100, 150});
    touches.up(2, {250, 150});
    touches.up(1, {100, 150});
    EXPECT_THAT(heard(), ElementsAre("house down", "map down", "house drag", "map up", "house up"));

    map.pinches = true;
    touches.down(1, {150, 150});
    // The fingers begin 100 units apart. At 110 the house still gets a drag; at 150 the map gets
    // the pinch, and the touches of both fingers end outside, without a click.
    touches.down(2, {250, 150});
    touches.move(1, {140, 150});  // not yet
    touches.move(1, {100, 150});
    touches.move(2, {200, 150});
    // The finger that is left now drags the map, not the house on which it began, and its end is
    // no click either.
    touches.up(2, {200, 150});
    touches.move(1, {150, 150});
    touches.up(1, {150, 150});
    EXPECT_THAT(heard(),
                ElementsAre("house down", "map down", "house drag", "map wider", "house up outside",
                            "map up outside", "map closer", "map down", "map drag", "map up outside"));
    touches.wheel(1, {150, 150});
    EXPECT_THAT(heard(), ElementsAre("map wider", "map down", "map up outside")) << "the wheel";
    EXPECT_TRUE(house.touchable());
}

// What SDL says, in pixels from the upper left, arrives in units from the lower left.
TEST(DeviceTouchesTest, ArriveInUnits) {
    Stage stage({.width = 320, .height = 480});
    Uint32 window = 1;
    while (window < 100 && !SDL_GetWindowFromID(window)) ++window;
    std::vector<std::string> log;
    const auto listener = stage.touches().listen(0, [&](TouchPhase phase, const Touch& touch) {
        const char* const phases[] = {"began", "moved", "ended"};
        log.push_back(
            phases[static_cast<size_t>(phase)] + std::string(touch.id == 0 ? " mouse " : " finger ") +
            std::to_string(std::lround(touch.point.x)) + "," + std::to_string(std::lround(touch.point.y)));
        return false;
    });
    const auto mouse = [&](Uint32 type, int x, int y, Uint32 which = 0) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION)
            event.motion = {type, 0, window, which, 0, x, y, 0, 0};
        else
            event.button = {type, 0, window, which, SDL_BUTTON_LEFT, 0, 1, 0, x, y};
        stage.touches().take(event);
    };
    mouse(SDL_MOUSEMOTION, 10, 10);
    // The stage measures 640 by 960 units, two to a pixel, so pixel {10, 20} becomes x 20 and y 2
    // * (480 - 20) = 920.
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    mouse(SDL_MOUSEMOTION, 20, 20);
    mouse(SDL_MOUSEBUTTONUP, 20, 20);
    // SDL also makes mouse events out of fingers and marks them with this id. They have to be
    // ignored, or a finger would count twice.
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20, SDL_TOUCH_MOUSEID);
    SDL_Event finger{};
    // Fingers come in fractions of the window: 0.25 of 640 is 160, and 0.25 from the top leaves
    // 0.75 of 960, which is 720.
    finger.tfinger = {SDL_FINGERDOWN, 0, 1, 7, 0.25f, 0.25f, 0, 0, 1, window};
    stage.touches().take(finger);
    EXPECT_THAT(log, ElementsAre("began mouse 20,920", "moved mouse 40,920", "ended mouse 40,920",
                                 "began finger 160,720"));
    // Merely turning y around would give the height itself, which is just past the edge.
    EXPECT_LT(stage.fromWindow({0, 0}).y, stage.height())
        << "the uppermost pixel lies on what fills the screen";
}

}  // namespace
}  // namespace engine
