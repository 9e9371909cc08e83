#pragma once

#include "game/world/CityWorld.h"

namespace korvalt {

// Goes over the world map, from the player's city outwards, until there is a free resource point of such a
// level or a higher one. Ends there, or as soon as the player goes his own way.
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
