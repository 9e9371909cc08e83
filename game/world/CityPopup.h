#pragma once

#include "game/world/TilePopup.h"

namespace korvalt {

// The card of a city, be it another lord's or the player's own. The server sends a moment later what the map
// doesn't know about the lord.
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
