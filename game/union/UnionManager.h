#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// The way to the alliances, for all who want to show them: into the player's own, or to those that he can
// join while he has none.
class UnionManager {
public:
    static Dialog& open(const WindowTarget& target = {});

    // The other of the two windows takes the place of this one, since the player has been let in or is no
    // longer a member: as soon as he looks at it, so that it disturbs nothing that he does above it.
    static void replace(BaseWindow& window);
};

}  // namespace korvalt
