#pragma once

#include "game/world/TilePopup.h"

namespace korvalt {

// A lord's city, the player's own too. What the map doesn't know of him the server tells a moment later.
class CityPopup : public TilePopup {
public:
    explicit CityPopup(const LandObject& city);

private:
    void tell(const pb::SseBattleGrid& lord);
    void miss();
    void showProtection();
    void help();

    WorldTarget target_;
    pb::SseBattleGrid lord_;
};

}  // namespace korvalt
