#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// Opens the right window for alliances: that of the player's own one or, while he has none, that of those
// which he can join.
class UnionManager {
public:
    static Dialog& open(const WindowTarget& target = {});

    // Replaces one of these two windows by the other, since the player has joined an alliance or left his
    // own. This waits until no other window is above it, so that it doesn't disturb the player there.
    static void replace(BaseWindow& window);
};

}  // namespace korvalt
