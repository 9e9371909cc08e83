#pragma once

#include <functional>

#include "engine/Signal.h"

// Timers for objects that aren't nodes, such as models. (A node has its own every() and after().) A function
// is called only while its subscription is held.
namespace korvalt {

// At every step of the game, from the next one on.
engine::Subscription addEnterFrame(std::function<void()> function);

// Once, after so many milliseconds; 0 is the next step.
engine::Subscription setTimeout(std::function<void()> function, double milliseconds);

}  // namespace korvalt
