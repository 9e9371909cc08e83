#pragma once

#include <string>

#include "base/Config.h"
#include "game/guide/GuideOverlay.h"

namespace korvalt {

// A step of the guide: what it points at, and how it is done. The functions read the game's present state in
// every step of the clock, so nothing that happens in between can confuse the guide.
struct GuideScene {
    GuideStep id;
    // The widget to tap, once it is there. Null for steps that only tell, or wait for something to end.
    Widget* (*target)() = nullptr;
    // Whether the player has done what the step asks for. Steps without this function go on when he taps the
    // steward's words.
    bool (*done)() = nullptr;
    // The key of the reason why there is nothing to tap yet; null when something should be there.
    const char* (*waits)() = nullptr;
    Arrow arrow = Arrow::Above;
    bool shaded = false;
    // The uppermost widget that the player should see while he reads the words.
    const char* about = nullptr;
};

// Null when there is no such step.
const GuideScene* sceneOf(const GuideStep& step);
// Null after the last one of a guide. The guide for newcomers has several chains, the others have one each.
const GuideScene* sceneAfter(const GuideStep& step);
inline constexpr int lastChain = 7, worldChain = 10, researchChain = 11;

// Whether the player can get a second general without having to pay more than he has.
bool canRecruitSecond();
// Whether the building is finished or being built.
bool isBegun(int construction);

}  // namespace korvalt
