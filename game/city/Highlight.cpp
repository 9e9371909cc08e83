#include "game/city/Highlight.h"

#include <cstdint>
#include <utility>

#include "ui/EffectFactory.h"

namespace korvalt {
namespace {

constexpr char flashing[] = "highlight";

}  // namespace

void highlight(engine::Node& tapped, std::function<void()> then) {
    tapped.every(
        [&tapped, then = std::move(then), step = size_t{0}]() mutable {
            constexpr auto& tones = EffectFactory::tones;
            if (step < tones.size()) {
                const std::uint8_t tone = tones[step++];
                return tapped.setTint({tone, tone, tone, 255});
            }
            const auto open = std::move(then);  // which goes with what ends here
            tapped.endEvery(flashing);
            open();
        },
        0, flashing);
}

}  // namespace korvalt
