#pragma once

#include <string>
#include <string_view>

#include "engine/Pilot.h"

namespace korvalt {

// Plays the game by itself, as a new player would, and takes a picture of each step:
// build/pictures/road_*.png. Throws when something doesn't come that a player would wait for.
class Road {
public:
    // The pictures' names end so.
    explicit Road(std::string suffix = "") : suffix_(std::move(suffix)) {}

    // From the logo to the first scene of the game.
    void enterAsNewPlayer(std::string_view name);

    void waitFor(std::string_view widget, float most = 10);
    void picture(const std::string& step);

    engine::Pilot pilot;

private:
    std::string suffix_;
    int steps_ = 0;
};

}  // namespace korvalt
