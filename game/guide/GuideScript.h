#pragma once

#include <string>

#include "base/Config.h"
#include "game/guide/GuideOverlay.h"

namespace korvalt {

// A step of the guide: what it points at, and how it is done. All of that is read from the game as it is, at
// every moment, so nothing that happens in between can confuse it.
struct GuideScene {
    GuideStep id;
    // What shall be tapped, once it is there. Null for steps that only tell, or wait for something to end.
    Widget* (*target)() = nullptr;
    // The player has done what the step asks for. Steps without it go on when he taps the steward's words.
    bool (*done)() = nullptr;
    // The key of the reason why there is nothing to tap yet; null when there should be.
    const char* (*waits)() = nullptr;
    Arrow arrow = Arrow::Above;
    bool shaded = false;
    // The widget beside the target that the player should see while he reads what to do.
    const char* about = nullptr;
};

// Null when there is no such step.
const GuideScene* sceneOf(const GuideStep& step);
// Null behind the last one: the guide for newcomers has several chains, the others one each.
const GuideScene* sceneAfter(const GuideStep& step);
inline constexpr int lastChain = 7, worldChain = 10, researchChain = 11;

// Whether the player can get a second general without having to pay more than he has.
bool canRecruitSecond();
// Something stands there, or is being built.
bool isBegun(int construction);

}  // namespace korvalt
