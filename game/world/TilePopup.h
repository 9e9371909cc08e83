#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "state/WorldData.h"
#include "ui/Dialog.h"

namespace korvalt {

// What a tap on a tile of the world map opens: a card above or below the tile, which stays in sight. A tap
// beside it closes it.
class TilePopup : public Dialog {
public:
    TilePopup(std::string_view layout, Tile tile);

protected:
    void postInit() override;
    // Does something, which may open others, in place of this card.
    void onAction(std::string_view button, std::function<void()> action);
    // Has the button put the target on the player's list of marks.
    void markWith(std::string_view button, const WorldTarget& target);
    // Puts what can be seen of the panel at the same distances.
    void spread(std::string_view panel) const;

    const Tile tile_;
};

// Nothing stands there: the player's city may move to it.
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
    // Who gathers there by now.
    void refresh();

    WorldTarget point_;
};

}  // namespace korvalt
