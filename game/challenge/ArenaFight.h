#pragma once

#include <string>

#include "ui/View.h"

namespace korvalt {

// Lets the player put together an army against a rival in the arena, or tells him why he can't fight now. To
// avenge a lost defence, pass the id of its report. The question whether he pays to end the wait between two
// fights belongs to the window.
void fightInArena(const View& window, const std::string& rival, int revenge = 0);

}  // namespace korvalt
