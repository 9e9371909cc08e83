#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Easing.h"
#include "engine/Geometry.h"

namespace engine {

class Node;

// Something that a node does over time: node.run(sequence(moveTo(0.2f, {320, 480}), call([] { … }))).
// An action belongs to the one node that runs it and ends with it. Times are in seconds.
class Action {
public:
    virtual ~Action() = default;
    // Takes the values it starts from. Called once before each run of the action.
    virtual void begin(Node&) {}
    // Goes on by the given time. Returns a negative number while the action isn't over, and then how much of
    // the time is left, so that the next action of a sequence starts on time.
    virtual float advance(Node&, float seconds) = 0;
    // Seconds for which it will do nothing yet: the main loop may sleep so long.
    virtual double idle() const { return 0; }
    // Applies the easing to every movement in it.
    virtual void ease(const Easing&) {}
};

using ActionPtr = std::unique_ptr<Action>;

ActionPtr moveTo(float seconds, Vec2 position);
ActionPtr moveBy(float seconds, Vec2 offset);
ActionPtr scaleTo(float seconds, Vec2 scale);
ActionPtr scaleTo(float seconds, float scale);
ActionPtr rotateBy(float seconds, float degrees);
ActionPtr fadeTo(float seconds, int opacity);
ActionPtr fadeIn(float seconds);
ActionPtr fadeOut(float seconds);
// Moves along a curve with two control points. For bezierBy() all points are offsets from where the node
// starts, for bezierTo() they are places in its parent.
ActionPtr bezierBy(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
// Turns the node over about the horizontal line through its anchor: from 90 degrees on its back is seen, and
// after 360 it stands as before.
ActionPtr flipX(float seconds, float degrees = 360);
// Calls the function at every step with the progress, from 0 to 1.
ActionPtr tween(float seconds, std::function<void(Node&, float)> function);

ActionPtr delay(float seconds);
ActionPtr call(std::function<void()> function);
ActionPtr removeSelf();

// In a sequence, or in actions that run together, each movement is eased by itself.
ActionPtr eased(const Easing& easing, ActionPtr action);
ActionPtr repeat(int times, ActionPtr action);
ActionPtr forEver(ActionPtr action);
ActionPtr sequence(std::vector<ActionPtr> actions);
ActionPtr together(std::vector<ActionPtr> actions);

template <class... Actions>
ActionPtr sequence(ActionPtr first, Actions... rest) {
    std::vector<ActionPtr> all;
    all.push_back(std::move(first));
    (all.push_back(std::move(rest)), ...);
    return sequence(std::move(all));
}

template <class... Actions>
ActionPtr together(ActionPtr first, Actions... rest) {
    std::vector<ActionPtr> all;
    all.push_back(std::move(first));
    (all.push_back(std::move(rest)), ...);
    return together(std::move(all));
}

}  // namespace engine
