#pragma once

#include <map>
#include <optional>
#include <string>

#include "protocol/world.pb.h"

namespace korvalt::server {

// What stands in the world of a region before any player comes: landscapes, resource points, and neighbours.
// All of it follows from a hash of the tiles, so it needs no file.
class Land {
public:
    using Tile = pb::SseBattleField::Grid;

    static constexpr int regions = 7, size = 300;
    static bool isInside(int x, int y) { return x >= 0 && y >= 0 && x < size && y < size; }

    explicit Land(int region);

    // A SPACE where nothing stands.
    Tile at(int x, int y) const;
    bool hasNeighbour(const std::string& name) const;

private:
    const int region_;
    std::map<int, std::string> names_;  // of the neighbours, by the square in which they live
};

// A neighbour's uid is made of the region and tile where he lives, so this needs no search. Nothing for any
// other uid.
struct Place {
    int region, x, y;
};
std::optional<Place> homeOfNeighbour(const std::string& uid);

}  // namespace korvalt::server
