#pragma once

#include <functional>

#include "engine/Signal.h"

// Functions over time for those who aren't nodes, such as models. (A node has every() and after() of its
// own.) Whoever holds the subscription is called.
namespace korvalt {

// At every step of the game, from the next one on.
engine::Subscription addEnterFrame(std::function<void()> function);

// Once, after so many milliseconds; 0 is the next step.
engine::Subscription setTimeout(std::function<void()> function, double milliseconds);

}  // namespace korvalt
