#pragma once

#include <functional>
#include <string>

namespace engine {

// Plays a film over everything else, with its sound; after a second, a tap ends it. It fills the screen, and
// is cut at its edges if the screen has another shape. When there is no such file, or nothing in it can be
// played, it ends with the next step.
void playVideo(const std::string& file, std::function<void()> ended = {});

}  // namespace engine
