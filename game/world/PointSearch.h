#pragma once

#include "game/world/CityWorld.h"

namespace korvalt {

// Searches the world map, from the player's city outwards, for a free resource point of at least this level.
// It ends when it has found one, or as soon as the player moves the map himself.
class PointSearch : public engine::Node, Watcher {
public:
    PointSearch(CityWorld& world, int level);

private:
    void gone() override { stopWatching(); }
    void look();
    void goOn();

    CityWorld& world_;
    const int level_;
    int place_ = 0;
    TileArea asked_;
};

}  // namespace korvalt
