#pragma once

#include <optional>

#include "base/Watcher.h"
#include "engine/Mosaic.h"
#include "engine/Widget.h"
#include "game/world/GuideLand.h"
#include "game/world/MarchLines.h"
#include "game/world/Wilderness.h"
#include "game/world/WorldLand.h"
#include "ui/Animation.h"
#include "ui/Loading.h"

namespace korvalt {

// The world map, which a finger drags. Wherever it stops, it asks the server what stands there.
class CityWorld : public engine::Widget, Watcher {
public:
    CityWorld();

    const char* kind() const override { return "CityWorld"; }

    // Null while another scene is shown.
    static CityWorld* getWorld();
    // Goes there, or to the player's own city, and marks it. Asks the server for the land if it isn't shown
    // yet, or in any case if `anew` is true.
    void centreOn(Tile tile, bool anew = false);
    void centreOn() { centreOn({Config->mx, Config->my}); }
    // Goes to a place that the player has marked. Tells him if the lord who lived there has moved away.
    void visit(const WorldTarget& target);
    // Does the same as a tap on that tile.
    void meet(Tile tile);
    // What the guide points at; null while there is none.
    GuideLand* getDrawing() const { return staged_; }
    // The flags with the levels of cities and resource points.
    void visibleLevel(bool shown) { land_->showLevels(shown); }
    bool showsLevels() const { return land_->showsLevels(); }

    // The place of the world in the lower left corner of the screen.
    engine::Vec2 camera() const { return camera_; }
    // The place on the screen of whatever stands on the tile.
    engine::Rect frameOf(Tile tile) const;
    // The height of the bar above the map.
    static constexpr float topBar = 100;

    void setSize(engine::Size size) override;
    bool takesOver(const engine::Touch& touch) override;
    void touched(engine::TouchKind kind, const engine::Touch& touch) override;

private:
    void gone() override { stopWatching(); }
    int rows() const;
    TileArea inSight() const;
    void moveCamera(engine::Vec2 camera);
    void look(bool anew = false);
    void showWaiting();
    void showLand();
    // Puts the marker on the tile, where it moves a few times.
    void mark(Tile tile);
    void placeMarker();
    void followCity();
    void followGuide();
    void followArmies();
    void missVisited();
    void tap(engine::Vec2 point);

    engine::Vec2 camera_;
    engine::Mosaic* ground_;
    engine::Node* board_;
    Wilderness* wilderness_;
    Animation* marker_;
    WorldLand* land_;
    MarchLines* marches_;
    GuideLand* staged_ = nullptr;
    TileArea shown_;
    Tile home_, marked_;
    std::optional<WorldTarget> visited_;  // until the server has told of the place
    std::optional<int> finger_;           // the one that drags the map
    RequestLoading loading_;
    double nextTap_ = 0;
};

}  // namespace korvalt
