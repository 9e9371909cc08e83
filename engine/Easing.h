#pragma once

#include <functional>

namespace engine {

// Turns how much of the time has passed (0 to 1) into how much of the way is done (0 to 1, some swing
// beyond).
using Easing = std::function<float(float)>;

float sineIn(float t);
float backIn(float t);
float backOut(float t);
float backInOut(float t);
// easeIn() starts slowly, easeOut() ends slowly. The higher the rate, the stronger; 1 changes nothing.
Easing easeIn(float rate);
Easing easeOut(float rate);

}  // namespace engine
