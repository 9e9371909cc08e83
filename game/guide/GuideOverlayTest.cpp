/*
 * Checks that the frame stays centred on the opening when the height of the window changes.
 */
#include "game/guide/GuideOverlay.h"

#include "engine/testing/TestWindow.h"
#include "game/testing/GameTest.h"

namespace korvalt {
namespace {

struct GuideOverlayTest : host::TestFolders, engine::TestWindow, GameTest {};

TEST_F(GuideOverlayTest, PointsAtTheSamePlaceWhenTheWindowIsPulled) {
    GuideOverlay overlay([] {});
    const engine::Rect button{20, 40, 600, 80};  // at the lower edge, from which places are counted
    for (const int height : {960, 853, 1100}) {
        resize(640, height);
        // Only the screen's size differs between the rounds, and that alone must make show lay out
        // everything again.
        overlay.show({.words = "Build!", .opening = button, .arrow = Arrow::Right});
        EXPECT_EQ(pilot.get<Widget>("btn").screenFrame().centre(), button.centre()) << height;
    }
}

}  // namespace
}  // namespace korvalt
