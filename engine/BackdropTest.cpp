/*
 * Checks which pixels of a 600 × 900 cut partOf() keeps for shapes of other proportions.
 */
#include "engine/Backdrop.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(BackdropTest, CutsOffWhatIsTooMuch) {
    const Picture picture{nullptr, {100, 1000, 600, 900}, {300, 450}};
    const struct {
        Size shape;
        Align shown;
        // 300 × 150 keeps 600 × 300 pixels, which Align::Middle starts at 1000 + (900 - 300) / 2 =
        // 1300. 300 × 900 loses 150 at each side.
        Rect pixels;
    } cases[] = {{{300, 150}, Align::Start, {100, 1000, 600, 300}},
                 {{300, 150}, Align::Middle, {100, 1300, 600, 300}},
                 {{300, 150}, Align::End, {100, 1600, 600, 300}},
                 {{300, 900}, Align::End, {250, 1000, 300, 900}},
                 {{600, 900}, Align::Start, {100, 1000, 600, 900}}};
    for (const auto& [shape, shown, pixels] : cases)
        EXPECT_EQ(partOf(picture, shape, shown).pixels, pixels) << shape.width << " × " << shape.height;
}

}  // namespace
}  // namespace engine
