#pragma once

#include <string>

#include "ui/View.h"

namespace korvalt {

// The player wants to fight somebody in the arena, perhaps to avenge a lost defence, by its report. He puts
// an army together for it, if he may; if not, he learns why. The question whether he pays for less rest
// belongs to the window.
void fightInArena(const View& window, const std::string& rival, int revenge = 0);

}  // namespace korvalt
