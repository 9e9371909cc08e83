#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// The way to the alliances, for all who want to show them: into the player's own, or to those that he can
// join while he has none.
class UnionManager {
public:
    static Dialog& open(const WindowTarget& target = {});

    // Lets the other of the two windows take the place of this one when the player is let in, or is no longer
    // a member: as soon as he looks at it, so that it disturbs nothing that he does above it.
    static void giveWay(BaseWindow& window, bool forMembers);
};

}  // namespace korvalt
