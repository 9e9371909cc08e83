#include "game/battle/Battlefield.h"

#include <gtest/gtest.h>

#include <array>

#include "engine/Stage.h"

namespace korvalt {
namespace {

using engine::Rect;

TEST(BattlefieldTest, NobodyStandsInTheWay) {
    constexpr std::array army{0, 1, 2, 3, 4, 5};
    for (const int height : {853, 960, 1138, 1280, 1387, 1422, 1564, 1800}) {
        SCOPED_TRACE(height);
        const engine::Stage stage({.width = 640, .height = height, .headless = true});
        for (const int slot : army) {
            const engine::Vec2 place = placeOf(true, slot);
            const engine::Size room = roomOf(slot, army);
            const Rect squad{place.x - room.width + 1, place.y, 2 * room.width - 2, room.height};
            EXPECT_GE(room.width, 60) << slot;
            EXPECT_GE(room.height, 100) << slot;
            EXPECT_GT(squad.x, 0) << slot;
            EXPECT_LT(squad.right(), 320) << slot;
            EXPECT_LE(squad.top(), stage.height() - 184) << slot << " is below the bars";
            for (const int other : army) {
                if (other == slot) continue;
                const engine::Vec2 beside = placeOf(true, other);
                const Rect plate{beside.x - 54, beside.y - 48 - 12 * spare(), 108, 30};
                EXPECT_FALSE(squad.meets(plate)) << slot << " covers the number of " << other;
                const engine::Size its = roomOf(other, army);
                EXPECT_FALSE(squad.meets({beside.x - its.width, beside.y, 2 * its.width, its.height}))
                    << slot << " covers " << other;
            }
        }
    }
}

}  // namespace
}  // namespace korvalt
