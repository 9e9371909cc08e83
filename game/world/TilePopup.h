#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "state/WorldData.h"
#include "ui/Dialog.h"

namespace korvalt {

// The card that a tap on a tile of the world map opens. It lies above or below the tile, so that this stays
// in sight. A tap beside it closes it.
class TilePopup : public Dialog {
public:
    TilePopup(std::string_view layout, Tile tile);

protected:
    void postInit() override;
    // Sets what a button does. It closes this card first, since the action may open other windows.
    void onAction(std::string_view button, std::function<void()> action);
    // Lets a button add the target to the player's list of marked places.
    void markWith(std::string_view button, const WorldTarget& target);
    // Spreads the visible children of the panel evenly.
    void spread(std::string_view panel) const;

    const Tile tile_;
};

// The card of an empty tile. The player can move his city there.
class EmptyTilePopup : public TilePopup {
public:
    explicit EmptyTilePopup(Tile tile);

private:
    void giveWay();
    void refresh();
};

class ResourcePointPopup : public TilePopup {
public:
    explicit ResourcePointPopup(const LandObject& point);

private:
    // Shows who is gathering there now.
    void refresh();

    WorldTarget point_;
};

}  // namespace korvalt
