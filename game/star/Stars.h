#pragma once

#include <string>

namespace korvalt {

// The stars are named by their ids in "StarMap": the constellation, from 1 to 12, and the star's place in it,
// from 1 to 7.
struct Star {
    static constexpr int constellations = 12, last = 7;

    int constellation = 0, place = 0;

    static Star of(int id) { return {id / 10'000, id % 10'000}; }
    int id() const { return constellation * 10'000 + place; }
    std::string name() const;
    auto operator<=>(const Star&) const = default;
};

// The star to light next. When all are lit, this is a place behind the last one. Before the server has told,
// it is an empty Star.
Star nextStar();

// Why the player can't light the stars of a constellation yet; empty when he can.
std::string whyClosed(int constellation);

}  // namespace korvalt
