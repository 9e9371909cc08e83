/*
 * Lays out a full army on headless screens of rising heights and checks the room that roomOf()
 * gives to each slot: large enough, within its own half of the screen, under the bars, and clear
 * of the other squads and their numbers. Only the attacking side is laid out, as placeOf() mirrors
 * x for the other one.
 */
#include "game/battle/Battlefield.h"

#include <gtest/gtest.h>

#include <array>

#include "engine/Stage.h"

namespace korvalt {
namespace {

using engine::Rect;

TEST(BattlefieldTest, NobodyStandsInTheWay) {
    constexpr std::array army{0, 1, 2, 3, 4, 5};
    std::array<float, army.size()> widths{};
    for (const int height :
         {853, 960, 1000, 1040, 1090, 1138, 1185, 1230, 1280, 1330, 1387, 1422, 1564, 1800}) {
        SCOPED_TRACE(height);
        const engine::Stage stage({.width = 640, .height = height, .headless = true});
        // While the lines move apart, squads may meet a little.
        const float meeting = spare() > 0 && spare() < 1 ? 45 : 0;
        for (const int slot : army) {
            const engine::Vec2 place = placeOf(true, slot);
            const engine::Size room = roomOf(slot, army);
            // The 1 keeps squads that share an edge from counting as meeting: at height 960 slots
            // 0 and 3 lie 135 apart, so each gets 67.5 to a side.
            const float half = room.width - 1 - meeting;
            const Rect squad{place.x - half, place.y, 2 * half, room.height};
            EXPECT_GE(room.width, 60) << slot;
            EXPECT_GE(room.height, 100) << slot;
            EXPECT_GE(place.x - room.width, 0) << slot;
            EXPECT_LT(place.x + room.width, 320) << slot;
            EXPECT_LE(squad.top(), stage.height() - 184) << slot << " is below the bars";
            // The heights have to rise, since widths holds the result of the previous one. After a
            // width of 100, anything from 99 to 105 passes.
            if (height > 960) {
                EXPECT_NEAR(room.width, widths[slot] + 2, 3) << slot << " grows evenly with the screen";
            }
            widths[slot] = room.width;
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
