/*
 * Runs a short flash as a named repeating task on the tapped node, one tone a call, and calls the
 * given function on the call after the last tone.
 */
#include "game/city/Highlight.h"

#include <cstdint>
#include <iterator>
#include <utility>

namespace korvalt {
namespace {

constexpr char flashing[] = "highlight";
// The last tone must stay 255, since nothing else here takes the tint away.
constexpr std::uint8_t tones[] = {153, 136, 119, 136, 153, 255};  // one a step

}  // namespace

void highlight(engine::Node& tapped, std::function<void()> then) {
    tapped.every(
        [&tapped, then = std::move(then), step = size_t{0}]() mutable {
            if (step < std::size(tones)) {
                const std::uint8_t tone = tones[step++];
                return tapped.setTint({tone, tone, tone, 255});
            }
            const auto open = std::move(then);  // taken out first, since endEvery() destroys this function
            tapped.endEvery(flashing);
            open();
        },
        0, flashing);
}

}  // namespace korvalt
