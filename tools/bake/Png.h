#pragma once

#include <string>

struct SDL_Surface;

namespace bake {

// Writes pixels with red, green, blue and opacity of 8 bits each. The rows are written as they are, while
// other programs often write the differences to the row above. That way flat drawings are read in half the
// time, and take less room.
void writePng(const SDL_Surface& pixels, const std::string& path);

}  // namespace bake
