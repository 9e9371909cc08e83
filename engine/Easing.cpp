#include "engine/Easing.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float overshoot = 1.70158f;  // swings a tenth of the way beyond
constexpr float period = 0.3f;         // of an elastic swing

// The second half of the way mirrors the first.
template <class In>
float mirrored(float t, In in) {
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

float back(float t, float s) { return t * t * ((s + 1) * t - s); }

}  // namespace

float linear(float t) { return t; }

float sineIn(float t) { return 1 - std::cos(t * pi / 2); }
float sineOut(float t) { return std::sin(t * pi / 2); }
float sineInOut(float t) { return (1 - std::cos(t * pi)) / 2; }

float exponentialIn(float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
float exponentialOut(float t) { return 1 - exponentialIn(1 - t); }

float backIn(float t) { return back(t, overshoot); }
float backOut(float t) { return 1 - backIn(1 - t); }
// Half the way leaves half the swing, so it is made wider.
float backInOut(float t) {
    return mirrored(t, [](float half) { return back(half, overshoot * 1.525f); });
}

float elasticIn(float t) { return 1 - elasticOut(1 - t); }
float elasticOut(float t) {
    if (t <= 0 || t >= 1) return t;
    return 1 + std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * pi / period);
}

// Four falls, each a quarter as high as the one before.
float bounceOut(float t) {
    struct Fall {
        float end, middle, top;
    };
    constexpr Fall falls[] = {
        {1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
    t *= falls[3].end;
    for (const Fall& fall : falls)
        if (t < fall.end) return (t - fall.middle) * (t - fall.middle) + fall.top;
    return 1;
}

Easing easeIn(float rate) {
    return [rate](float t) { return std::pow(t, rate); };
}
Easing easeOut(float rate) {
    return [rate](float t) { return 1 - std::pow(1 - t, rate); };
}
Easing easeInOut(float rate) {
    return [rate](float t) { return mirrored(t, [rate](float half) { return std::pow(half, rate); }); };
}

}  // namespace engine
