#pragma once

#include <functional>

namespace engine {

// Turns how much of the time has passed (0 to 1) into how much of the way is done (0 to 1, some swing
// beyond).
using Easing = std::function<float(float)>;

float linear(float t);
float sineIn(float t);
float sineOut(float t);
float sineInOut(float t);
float exponentialIn(float t);
float exponentialOut(float t);
float backIn(float t);
float backOut(float t);
float backInOut(float t);
float elasticIn(float t);
float elasticOut(float t);
float bounceOut(float t);
// Start slowly, or end slowly, the more so the higher the rate; 1 is straight.
Easing easeIn(float rate);
Easing easeOut(float rate);
Easing easeInOut(float rate);

}  // namespace engine
