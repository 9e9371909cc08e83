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

// Brings fingers, the mouse and the wheel to the widgets. A touch goes to the widget that lies uppermost
// where it begins, and to no other, until it ends. What its handlers do to the tree, they may do.
class Touches {
public:
    // The widget that a touch there would meet; null where there is none.
    Widget* find(Vec2 screen) const;
    // Whether something to press has just come there: appeared, or taken the place of what was tapped. It
    // takes no tap for a moment, since the finger meant what was there before. What comes out below something
    // that was closed takes none until the finger that closed it has rested.
    bool hasJustCome(Vec2 screen) const;
    // For what takes taps all over, as maps do, and is nothing to press: it asks at each tap, and does
    // nothing where that may still mean a button that has just gone.
    bool refuses(Vec2 screen);

    // Hears every touch before the widgets do, those of a higher priority first. Answering true to Began
    // keeps the touch from all others; other answers are ignored.
    using Listener = std::function<bool(TouchPhase, const Touch&)>;
    Subscription listen(int priority, Listener listener);

    // What the device says; tests say it themselves. The mouse is touch 0.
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
        bool ledOut = false;      // of what it stood in
        bool wasAround = false;   // filled the screen, so the finger meant what lay behind it
        double lost = never;      // when something else came to lie there
        bool isReplaced = false;  // and that is something to press
        double refused = never;   // when a tap came too soon
    };
    bool meansWhatHasGone(Vec2 screen, const Widget& there) const;

    std::vector<std::shared_ptr<Hearer>> hearers_;
    std::optional<Tapped> tapped_;
    int lookedAt_ = -1;  // which frame, to see whether it still lies there
    std::map<int, std::shared_ptr<Finger>> fingers_;
    float spread_ = 0;        // how far two fingers were apart when they began, or at the last call
    Handle<Widget> pinched_;  // gets all that two fingers do until both are up
    bool pinching_ = false;
};

}  // namespace engine
