#pragma once

#include <string>

struct SDL_Surface;

namespace bake {

// Pixels with red, green, blue and opacity of 8 bits each. No row is written as its difference to the one
// above, as others do: flat drawings are read in half the time without, and take less room.
void writePng(const SDL_Surface& pixels, const std::string& path);

}  // namespace bake
