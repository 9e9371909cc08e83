#pragma once

#include <array>

namespace engine {

// Moves one axis of something that a finger drags: with the finger, onwards with its speed, and back from
// beyond the ends. It knows no node; time goes in steps of a sixtieth of a second.
class Fling {
public:
    // Where it may come to rest, and how much of it is seen at once: the longer that is, the further it gives
    // way at the ends.
    void setRange(float low, float high, float seen);
    void setBounces(bool bounces) { bounces_ = bounces; }

    float place() const { return place_; }
    // Jumps there, and stays.
    void setPlace(float place);
    // Goes there in that time, ever more slowly.
    void glide(float place, float seconds);

    // The finger is on it: it holds still, but for what the finger drags it.
    void grab();
    void drag(float way);
    // Goes on as fast as the finger was.
    void letGo();
    // Of the finger, in a step.
    float speed() const;
    // Where it ends, or would if the finger let go now.
    float aim() const;
    // What it moves got so much longer before this place: it goes on as if nothing had happened.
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
    float pull_ = 0;               // where the finger would have it, were there no ends
    float speed_ = 0;              // a step
    std::array<float, 4> ways_{};  // of the finger, in the last steps
    float way_ = 0;                // since then
    float from_ = 0, to_ = 0;
    int steps_ = 0;  // since it was grabbed, or since it glides
    int allSteps_ = 0;
};

}  // namespace engine
