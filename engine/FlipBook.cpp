/*
 * Counts turns with a repeating timer and makes the child visible whose turn it is, or none during
 * the rest.
 */
#include "engine/FlipBook.h"

#include <algorithm>
#include <cmath>

#include "engine/Scheduler.h"

namespace engine {

FlipBook::FlipBook() {
    setAnchor({0, 0});
    start();
}

void FlipBook::setHold(float steps) {
    hold_ = std::max(steps, 1.f);
    start();
}

void FlipBook::setRounds(float rounds) { rounds_ = std::max(static_cast<int>(rounds), 1); }

void FlipBook::setRest(float steps) { rest_ = steps; }

void FlipBook::start() {
    const auto turn = [this] {
        // The rest is rounded up to whole turns: 3 children, 2 rounds, a hold of 2 and a rest of 3
        // make 6 + 2 = 8 turns.
        const int turns =
            static_cast<int>(children().size()) * rounds_ + static_cast<int>(std::ceil(rest_ / hold_));
        turn_ = (turn_ + 1) % std::max(turns, 1);
        show();
    };
    everySeen(turn, hold_ * Scheduler::step, "flip");
}

void FlipBook::show() {
    const int count = static_cast<int>(children().size());
    for (int i = 0; i < count; ++i)
        children()[static_cast<size_t>(i)]->setVisible(turn_ < count * rounds_ && turn_ % count == i);
}

}  // namespace engine
