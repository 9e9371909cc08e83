/*
 * Moves and changes nodes over time. An action is begun, which resets its counters, and then
 * advanced by the seconds of each step; it returns a negative number while it goes on, or else the
 * seconds it had no use for. Sequence and Repeat pass that rest to whatever comes next, so no time
 * is lost between two actions. Timed counts the seconds, Tween turns them into a share of the way
 * that easings can bend, and the containers own the actions in them. The functions at the end
 * build all of these.
 */
#include "engine/Action.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/Actions.h"
#include "engine/Node.h"
#include "engine/Stage.h"
#include "host/Protect.h"

namespace engine {
namespace {

constexpr float goesOn = -1;

// Sums of sixtieths aren't exact, so an action that has less time left than this is over.
constexpr double slack = 1e-6;

// The containers ask this after each action they advance, because a function called there can do
// anything to the node. If it is true, they return at once and touch nothing more.
bool stopped() { return stage().actions().stopped(); }

// Counts the time of an action that knows how long it takes.
class Timed : public Action {
public:
    explicit Timed(float seconds) : seconds_(seconds) {}

    void begin(Node&) override { elapsed_ = 0; }
    // An action of 0.5 seconds in steps of 0.2 ends in the third: it gets a progress of exactly 1
    // and returns 0.1. One of no length ends in its first step, before anything is divided by its
    // zero seconds.
    float advance(Node& node, float seconds) override {
        elapsed_ += seconds;
        const double over = elapsed_ - seconds_;
        const bool ends = over > -slack;
        progress(node, ends ? 1 : static_cast<float>(elapsed_ / seconds_));
        // Within the slack, `over` can be a little below zero, which the caller would take for an
        // action that goes on.
        return ends ? static_cast<float>(std::max(over, 0.0)) : goesOn;
    }

protected:
    virtual void progress(Node&, float) {}
    double left() const { return seconds_ - elapsed_; }

private:
    double seconds_, elapsed_ = 0;
};

class Delay : public Timed {
public:
    using Timed::Timed;
    // Nothing happens before a delay is over, so all the time it has left is idle.
    double idle() const override { return left(); }
};

class Tween : public Timed {
public:
    Tween(float seconds, std::function<void(Node&, float)> function)
        : Timed(seconds), function_(std::move(function)) {}

    // If the action is eased already, the earlier easing gets the time as the new one has changed it.
    void ease(const Easing& easing) override {
        easing_ =
            easing_ ? [inner = std::move(easing_), easing](float t) { return inner(easing(t)); } : easing;
    }

protected:
    void progress(Node& node, float t) override { function_(node, easing_ ? easing_(t) : t); }

private:
    std::function<void(Node&, float)> function_;
    Easing easing_;
};

float mix(float from, float to, float t) { return from + (to - from) * t; }
Vec2 mix(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }
int mix(int from, int to, float t) {
    // Rounds to the nearest number, as cutting off would favour the lower one: halfway from 255 to
    // 0 is 128.
    return static_cast<int>(std::lround(mix(static_cast<float>(from), static_cast<float>(to), t)));
}

// Changes one property of the node, from its value at the beginning to what `goal` makes of that.
template <class Value>
class Change : public Tween {
public:
    using Get = Value (Node::*)() const;
    using Set = void (Node::*)(Value);

    // The function holds `this`, so the object must not be copied or moved. It can name members
    // that don't exist yet, as it first runs in a later step.
    Change(float seconds, Get get, Set set, std::function<Value(Value)> goal)
        : Tween(seconds,
                [this, set](Node& node, float t) { (node.*set)(t == 1 ? to_ : mix(from_, to_, t)); }),
          get_(get),
          goal_(std::move(goal)) {}

    // The value is read here and not when the action is made. So a movement in a sequence starts
    // where the one before it ended, and a repeated moveBy adds up: by 5 from 10 leads to 15, then
    // to 20.
    void begin(Node& node) override {
        Tween::begin(node);
        from_ = (node.*get_)();
        to_ = goal_(from_);
    }

private:
    Get get_;
    std::function<Value(Value)> goal_;
    Value from_{}, to_{};
};

template <class Value>
ActionPtr change(float seconds, typename Change<Value>::Get get, typename Change<Value>::Set set,
                 std::function<Value(Value)> goal) {
    return std::make_unique<Change<Value>>(seconds, get, set, std::move(goal));
}

auto to(auto value) {
    return [value](auto) { return value; };
}
auto by(auto value) {
    return [value](auto from) { return from + value; };
}

class Bezier : public Tween {
public:
    Bezier(float seconds, std::array<Vec2, 3> points, bool fromNode)
        : Tween(seconds, [this](Node& node, float t) { node.setPosition(at(t)); }),
          points_(points),
          fromNode_(fromNode) {}

    void begin(Node& node) override {
        Tween::begin(node);
        start_ = node.position();
    }

private:
    // A cubic curve; halfway, its four points weigh 1/8, 3/8, 3/8 and 1/8. With `fromNode_` the
    // points are offsets, so the curve begins at zero and the start is added at the end. Otherwise
    // they are positions, and the start is the first of them.
    Vec2 at(float t) const {
        const Vec2 first = fromNode_ ? Vec2{} : start_;
        const float u = 1 - t;
        const Vec2 point = first * (u * u * u) + points_[0] * (3 * u * u * t) + points_[1] * (3 * u * t * t) +
                           points_[2] * (t * t * t);
        return fromNode_ ? start_ + point : point;
    }

    std::array<Vec2, 3> points_;
    bool fromNode_;
    Vec2 start_;
};

class Call : public Action {
public:
    explicit Call(std::function<void(Node&)> function) : function_(std::move(function)) {}
    // Takes no time, so the whole step is left for the next action.
    float advance(Node& node, float seconds) override {
        host::protect([&] { function_(node); }, "A call after a movement");
        return seconds;
    }

private:
    std::function<void(Node&)> function_;
};

class Sequence : public Action {
public:
    explicit Sequence(std::vector<ActionPtr> actions) : actions_(std::move(actions)) {}

    void begin(Node& node) override {
        at_ = 0;
        if (!actions_.empty()) actions_[0]->begin(node);
    }
    // With a delay of 0.1 before a movement, a step of 0.15 ends the delay and gives the movement
    // 0.05. Each action begins only when its turn comes, so that it sees what the earlier ones did
    // to the node. An empty sequence returns all its time.
    float advance(Node& node, float seconds) override {
        while (at_ < actions_.size()) {
            seconds = actions_[at_]->advance(node, seconds);
            if (seconds < 0 || stopped()) return goesOn;
            if (++at_ < actions_.size()) actions_[at_]->begin(node);
        }
        return seconds;
    }
    double idle() const override { return at_ < actions_.size() ? actions_[at_]->idle() : 0; }
    void ease(const Easing& easing) override {
        for (auto& action : actions_) action->ease(easing);
    }

private:
    std::vector<ActionPtr> actions_;
    size_t at_ = 0;
};

class Together : public Action {
public:
    explicit Together(std::vector<ActionPtr> actions) : actions_(std::move(actions)) {}

    // Fills the list anew each time, so that a Repeat can run the same actions again. The pointers
    // in it own nothing; `actions_` keeps the actions alive.
    void begin(Node& node) override {
        going_.clear();
        for (auto& action : actions_) {
            action->begin(node);
            going_.push_back(action.get());
        }
    }
    // Each action gets the full step, and the one that ends last decides what is left. Actions of
    // 0.1 and 0.3 seconds in a step of 0.4 leave 0.3 and 0.1, so 0.1 is returned.
    float advance(Node& node, float seconds) override {
        float left = seconds;
        for (Action*& action : going_) {
            const float rest = action->advance(node, seconds);
            if (stopped()) return goesOn;
            if (rest < 0) continue;
            left = std::min(left, rest);
            // Only marked here and erased after the loop, as erasing now would upset the
            // iteration.
            action = nullptr;
        }
        std::erase(going_, nullptr);
        return going_.empty() ? left : goesOn;
    }
    // Something happens as soon as the first of them wakes, so the shortest idle time counts.
    double idle() const override {
        double least = going_.empty() ? 0 : going_[0]->idle();
        for (const Action* action : going_) least = std::min(least, action->idle());
        return least;
    }
    void ease(const Easing& easing) override {
        for (auto& action : actions_) action->ease(easing);
    }

private:
    std::vector<ActionPtr> actions_;
    std::vector<Action*> going_;
};

class Repeat : public Action {
public:
    static constexpr int endless = -1;

    Repeat(int times, ActionPtr action) : times_(times), action_(std::move(action)) {}

    void begin(Node& node) override {
        left_ = times_;
        action_->begin(node);
    }
    // Twice a delay of 0.1 in a step of 0.25: the first leaves 0.15, the second 0.05, which is
    // returned. Zero times returns the whole step.
    float advance(Node& node, float seconds) override {
        while (left_ != 0) {
            const float rest = action_->advance(node, seconds);
            if (rest < 0 || stopped()) return goesOn;
            // An endless repeat has a negative count, which is never lowered and so never reaches
            // zero.
            if (left_ > 0 && --left_ == 0) return rest;
            action_->begin(node);
            // An endless action that takes no time runs once in each step, or else this loop would never end.
            if (left_ == endless && rest >= seconds) return goesOn;
            seconds = rest;
        }
        return seconds;
    }
    double idle() const override { return left_ != 0 ? action_->idle() : 0; }
    void ease(const Easing& easing) override { action_->ease(easing); }

private:
    int times_, left_ = 0;
    ActionPtr action_;
};

}  // namespace

ActionPtr moveTo(float seconds, Vec2 position) {
    return change<Vec2>(seconds, &Node::position, &Node::setPosition, to(position));
}
ActionPtr moveBy(float seconds, Vec2 offset) {
    return change<Vec2>(seconds, &Node::position, &Node::setPosition, by(offset));
}
ActionPtr scaleTo(float seconds, Vec2 scale) {
    return change<Vec2>(seconds, &Node::scale, &Node::setScale, to(scale));
}
ActionPtr scaleTo(float seconds, float scale) { return scaleTo(seconds, Vec2{scale, scale}); }
ActionPtr rotateBy(float seconds, float degrees) {
    return change<float>(seconds, &Node::rotation, &Node::setRotation, by(degrees));
}
ActionPtr fadeTo(float seconds, int opacity) {
    return change<int>(seconds, &Node::opacity, &Node::setOpacity, to(opacity));
}
ActionPtr fadeIn(float seconds) { return fadeTo(seconds, 255); }
ActionPtr fadeOut(float seconds) { return fadeTo(seconds, 0); }
ActionPtr flipX(float seconds, float degrees) {
    return change<float>(seconds, &Node::flip, &Node::setFlip, by(degrees));
}

ActionPtr bezierBy(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return std::make_unique<Bezier>(seconds, std::array{control1, control2, end}, true);
}
ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return std::make_unique<Bezier>(seconds, std::array{control1, control2, end}, false);
}

ActionPtr tween(float seconds, std::function<void(Node&, float)> function) {
    return std::make_unique<Tween>(seconds, std::move(function));
}

ActionPtr delay(float seconds) { return std::make_unique<Delay>(seconds); }
ActionPtr call(std::function<void()> function) {
    return std::make_unique<Call>([function = std::move(function)](Node&) { function(); });
}
ActionPtr removeSelf() {
    return std::make_unique<Call>([](Node& node) { node.remove(); });
}

// Changes the given action itself. Containers pass the easing on, so each movement in a sequence
// is eased on its own, not the sequence as a whole.
ActionPtr eased(const Easing& easing, ActionPtr action) {
    action->ease(easing);
    return action;
}
ActionPtr repeat(int times, ActionPtr action) {
    // A negative count would never reach zero, and -1 even means endless, so such counts become
    // zero.
    return std::make_unique<Repeat>(std::max(times, 0), std::move(action));
}
ActionPtr forEver(ActionPtr action) { return std::make_unique<Repeat>(Repeat::endless, std::move(action)); }
ActionPtr sequence(std::vector<ActionPtr> actions) { return std::make_unique<Sequence>(std::move(actions)); }
ActionPtr together(std::vector<ActionPtr> actions) { return std::make_unique<Together>(std::move(actions)); }

}  // namespace engine
