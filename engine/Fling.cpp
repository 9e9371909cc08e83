#include "engine/Fling.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

namespace engine {
namespace {

// What is left of the speed after a step: a flick of 2000 units a second goes about 1000 units far.
constexpr float friction = 0.967f;
constexpr float slowest = 0.5f;
constexpr float fastest = 100;
// How easily it gives way beyond an end, and how fast it comes back.
constexpr float softness = 0.55f;
constexpr float spring = 0.2f;

// How far it goes beyond an end when the finger pulls that far, and the other way round.
float give(float pull, float seen) { return pull * seen * softness / (seen + softness * pull); }
float pullFor(float given, float seen) {
    given = std::min(given, seen * 0.99f);
    return given * seen / (softness * (seen - given));
}

}  // namespace

void Fling::setRange(float low, float high, float seen) {
    low_ = low;
    high_ = std::max(low, high);
    seen_ = std::max(1.f, seen);
    if (rests()) place_ = nearest(place_);
}

float Fling::nearest(float place) const { return std::clamp(place, low_, high_); }

void Fling::setPlace(float place) {
    place_ = nearest(place);
    state_ = State::Resting;
}

void Fling::glide(float place, float seconds) {
    if (seconds <= 0) return setPlace(place);
    from_ = place_;
    to_ = nearest(place);
    steps_ = 0;
    allSteps_ = std::max(1, static_cast<int>(std::lround(seconds * 60)));
    state_ = State::Gliding;
}

void Fling::grab() {
    state_ = State::Held;
    ways_ = {};
    way_ = 0;
    steps_ = 0;
    const float beyond = place_ - nearest(place_);
    pull_ = nearest(place_) + std::copysign(pullFor(std::abs(beyond), seen_), beyond);
}

void Fling::drag(float way) {
    if (!held()) return;
    way_ += way;
    pull_ += way;
    if (!bounces_) pull_ = nearest(pull_);
    const float beyond = pull_ - nearest(pull_);
    place_ = nearest(pull_) + std::copysign(give(std::abs(beyond), seen_), beyond);
}

float Fling::speed() const {
    // What the finger has moved since the last step belongs to a step that isn't over, and counts as half of
    // one.
    const float steps = static_cast<float>(std::min<int>(steps_, ways_.size())) + (way_ != 0 ? 0.5f : 0);
    return std::clamp(std::accumulate(ways_.begin(), ways_.end(), way_) / std::max(1.f, steps), -fastest,
                      fastest);
}

float Fling::aim() const {
    if (state_ == State::Resting) return place_;
    if (state_ == State::Gliding) return to_;
    const float speed = this->speed(), lost = std::max(0.f, std::abs(speed) - slowest);
    return nearest(place_ + std::copysign(lost, speed) / (1 - friction));
}

void Fling::shift(float way) {
    place_ += way;
    pull_ += way;
    from_ += way;
    to_ += way;
}

void Fling::letGo() {
    if (!held()) return;
    // Beyond an end it was slower than the finger, so it doesn't go on with the finger's speed.
    speed_ = place_ == pull_ ? speed() : 0;
    state_ = State::Free;
}

void Fling::step() {
    switch (state_) {
        case State::Resting:
            return;
        case State::Held:
            std::rotate(ways_.begin(), ways_.begin() + 1, ways_.end());
            ways_.back() = std::exchange(way_, 0.f);
            ++steps_;
            return;
        case State::Gliding: {
            const float left = 1 - static_cast<float>(++steps_) / static_cast<float>(allSteps_);
            place_ = to_ + (from_ - to_) * left * left * left;
            if (steps_ >= allSteps_) setPlace(to_);
            return;
        }
        case State::Free:
            break;
    }
    const float end = nearest(place_);
    if (place_ == end) {
        place_ += speed_;
        speed_ *= friction;
        if (!bounces_ && place_ != nearest(place_))
            setPlace(place_);
        else if (std::abs(speed_) < slowest && place_ == nearest(place_))
            state_ = State::Resting;
        return;
    }
    // A spring that comes to rest without swinging.
    const float beyond = place_ - end, push = speed_ + spring * beyond, left = std::exp(-spring);
    place_ = end + (beyond + push) * left;
    speed_ = (speed_ - spring * push) * left;
    if (std::abs(place_ - end) < slowest && std::abs(speed_) < slowest) setPlace(end);
}

}  // namespace engine
