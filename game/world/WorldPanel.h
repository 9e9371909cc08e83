#pragma once

#include "base/Watcher.h"
#include "state/WorldData.h"
#include "ui/View.h"

namespace korvalt {

// The bar above the world map, in place of the top bar: finds a tile by its coordinates, and leads to the
// player's city and to the places that he has marked.
class WorldPanel : View, Watcher {
public:
    explicit WorldPanel(View screen);

    void show(bool shown);

private:
    void showHome();
    void showPlace(Tile tile) const;
    // The tile that the player has typed. Numbers beyond the world are corrected, and an empty field gets the
    // coordinate of his own city.
    Tile complete();

    Tile home_;
};

}  // namespace korvalt
