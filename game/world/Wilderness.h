#pragma once

#include "engine/Mosaic.h"
#include "state/WorldData.h"

namespace korvalt {

// The plants and lakes where nothing is built, and the mountains around the world. They are always the same
// in the same place. It counts in units from the world's lower left corner.
class Wilderness : public engine::Node {
public:
    Wilderness();

    const char* kind() const override { return "Wilderness"; }
    // Shows the scenery in this area. WorldData tells which tiles are taken.
    void show(const TileArea& inSight);

private:
    engine::Mosaic* pieces_;
};

}  // namespace korvalt
