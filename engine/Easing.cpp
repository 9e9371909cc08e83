#include "engine/Easing.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float overshoot = 1.70158f;  // swings a tenth of the way beyond

float back(float t, float s) { return t * t * ((s + 1) * t - s); }

}  // namespace

float sineIn(float t) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); }

float backIn(float t) { return back(t, overshoot); }
float backOut(float t) { return 1 - backIn(1 - t); }
float backInOut(float t) {
    constexpr float wider = overshoot * 1.525f;  // each half would swing only half as far
    return t < 0.5f ? back(2 * t, wider) / 2 : 1 - back(2 - 2 * t, wider) / 2;
}

Easing easeIn(float rate) {
    return [rate](float t) { return std::pow(t, rate); };
}
Easing easeOut(float rate) {
    return [rate](float t) { return 1 - std::pow(1 - t, rate); };
}

}  // namespace engine
