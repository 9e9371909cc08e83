#pragma once

#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Handle.h"
#include "engine/Signal.h"
#include "engine/Widget.h"
#include "host/Protect.h"

union SDL_Event;

namespace engine {

enum class TouchPhase { Began, Moved, Ended };

// Passes fingers, the mouse and the wheel on to the widgets. A touch goes to the widget that lies uppermost
// where it begins, until it ends or another widget takes it over. Handlers may do anything to the tree.
class Touches {
public:
    // The widget that a touch there would meet; null where there is none.
    Widget* find(Vec2 screen) const;
    // Whether something to press has just appeared there, or has taken the place of what was tapped. It takes
    // no taps for a moment, since the finger still means what was there before. If it was uncovered by
    // closing something, it takes none until the finger has paused.
    bool hasJustCome(Vec2 screen) const;
    // For widgets that take taps everywhere but aren't pressable, such as maps. They call this at each tap,
    // and ignore the tap if it returns true: it may still be meant for a button that has just gone.
    bool refuses(Vec2 screen);

    // A listener gets every touch before the widgets do, and before listeners of a lower priority. If it
    // returns true for Began, nobody else gets the touch. What it returns later is ignored.
    using Listener = std::function<bool(TouchPhase, const Touch&)>;
    Subscription listen(int priority, Listener listener);

    // These are called for the events of the device, and by tests. The mouse is touch 0.
    void down(int id, Vec2 screen);
    void move(int id, Vec2 screen);
    void up(int id, Vec2 screen);
    void wheel(float notches, Vec2 point);
    void take(const SDL_Event& event);
    // Ends all touches without a click, as when the application goes to the background.
    void cancel();
    // Called by the stage at every step.
    void step();

private:
    struct Hearer : Subscription::Slot {
        Hearer(int priority, Listener listener) : priority(priority), listener(std::move(listener)) {}
        void end() override { listener = nullptr; }
        bool hear(TouchPhase phase, const Touch& touch) const {
            const Listener current = listener;  // a copy, since it may end while it runs
            bool keeps = false;
            if (current) host::protect([&] { keeps = current(phase, touch); }, "A listener to touches");
            return keeps;
        }
        const int priority;
        Listener listener;
    };
    struct Finger {
        Touch touch;
        std::vector<std::shared_ptr<Hearer>> hearers;  // that heard it begin
        std::vector<Handle<Widget>> widgets;           // the one that it went to, and those around it
        Handle<Widget> owner;
        bool works = false;  // the owner was enabled when it got the touch
        bool taken = false;  // the owner took it over: nobody else may
    };

    static void hear(Finger& finger, TouchPhase phase);
    static void letTakeOver(Finger& finger);
    void end(Finger& finger, bool maybeClick);
    float spread() const;
    bool pinchWithFingers();
    void pinch(float wider, Vec2 centre);
    void dragOn();

    // What was tapped last.
    static constexpr double never = -std::numeric_limits<double>::infinity();
    struct Tapped {
        Vec2 point;
        Handle<Widget> widget;
        bool ledOut = false;      // what leadsOut() of the widget said
        bool wasAround = false;   // filled the screen, so the finger meant what lay behind it
        double lost = never;      // when something else came to lie there
        bool isReplaced = false;  // and that is something to press
        double refused = never;   // when a tap came too soon
    };
    bool meansWhatHasGone(Vec2 screen, const Widget& there) const;

    std::vector<std::shared_ptr<Hearer>> hearers_;
    std::optional<Tapped> tapped_;
    int lookedAt_ = -1;  // the frame for which step() last looked at that point
    std::map<int, std::shared_ptr<Finger>> fingers_;
    float spread_ = 0;        // how far two fingers were apart when they began, or at the last call
    Handle<Widget> pinched_;  // gets all that two fingers do until both are up
    bool pinching_ = false;
};

}  // namespace engine
