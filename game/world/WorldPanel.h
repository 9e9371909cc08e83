#pragma once

#include "base/Watcher.h"
#include "state/WorldData.h"
#include "ui/View.h"

namespace korvalt {

// The bar above the world map, in place of the top bar: finds a tile by its place, and leads home and to what
// the player has marked.
class WorldPanel : View, Watcher {
public:
    explicit WorldPanel(View screen);

    void show(bool shown);

private:
    void showHome();
    void showPlace(Tile tile) const;
    // The tile that the player has typed. What is no place in the world becomes one, what is empty his own.
    Tile complete();

    Tile home_;
};

}  // namespace korvalt
