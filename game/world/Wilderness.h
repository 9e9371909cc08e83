#pragma once

#include "engine/Mosaic.h"
#include "state/WorldData.h"

namespace korvalt {

// What grows where nobody has built, always the same in the same place, and the mountains at the edge of the
// world. In units from the world's lower left corner.
class Wilderness : public engine::Node {
public:
    Wilderness();

    const char* kind() const override { return "Wilderness"; }
    // Shows what there is of it. Where something stands, WorldData knows.
    void show(const TileArea& inSight);

private:
    engine::Mosaic* pieces_;
};

}  // namespace korvalt
