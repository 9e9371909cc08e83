#pragma once

#include <array>

namespace engine {

// Moves something that a finger drags, along one axis: with the finger, then on with the finger's speed, and
// back if it has gone beyond an end. It works with numbers alone, not with nodes. A step is a sixtieth of a
// second.
class Fling {
public:
    // The places between which it may come to rest, and how much of it is seen at once: the more that is, the
    // further it can be dragged beyond an end.
    void setRange(float low, float high, float seen);
    void setBounces(bool bounces) { bounces_ = bounces; }

    float place() const { return place_; }
    // Jumps there, and stays.
    void setPlace(float place);
    // Goes there in that time, ever more slowly.
    void glide(float place, float seconds);

    // A finger touches it: from now on only drag() moves it.
    void grab();
    void drag(float way);
    // The finger has left it: it goes on as fast as the finger was.
    void letGo();
    // How far the finger moves in a step.
    float speed() const;
    // Where it will come to rest, or would if the finger let go now.
    float aim() const;
    // To be called when something was added or removed before the present place, with its length. The
    // movement goes on without a jump.
    void shift(float way);

    void step();
    bool held() const { return state_ == State::Held; }
    // Neither held nor moving.
    bool rests() const { return state_ == State::Resting; }

private:
    enum class State { Resting, Held, Free, Gliding };

    float nearest(float place) const;

    float low_ = 0, high_ = 0, seen_ = 1;
    bool bounces_ = true;
    State state_ = State::Resting;
    float place_ = 0;
    float pull_ = 0;               // where the finger would have dragged it if there were no ends
    float speed_ = 0;              // in a step
    std::array<float, 4> ways_{};  // of the finger, in the last steps
    float way_ = 0;                // since then
    float from_ = 0, to_ = 0;
    int steps_ = 0;  // since it was grabbed, or since it glides
    int allSteps_ = 0;
};

}  // namespace engine
