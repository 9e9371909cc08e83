#pragma once

#include <functional>

#include "engine/Node.h"

namespace korvalt {

// Darkens for a moment what was tapped on the board, then calls the function.
void highlight(engine::Node& tapped, std::function<void()> then);

}  // namespace korvalt
