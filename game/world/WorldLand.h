#pragma once

#include <map>
#include <string>

#include "engine/Label.h"
#include "engine/Mosaic.h"
#include "engine/Node.h"
#include "state/WorldData.h"

namespace korvalt {

// The sizes of a tile on the screen.
inline constexpr float tileWidth = 128, tileHeight = 96;
// From the world's lower left corner to that of the tile.
constexpr engine::Vec2 cornerOf(Tile tile) {
    return {static_cast<float>(tile.x) * tileWidth, static_cast<float>(tile.y) * tileHeight};
}
inline engine::Vec2 middleOf(Tile tile) {
    return cornerOf(tile) + engine::Vec2{tileWidth / 2, tileHeight / 2};
}

// What stands on the land, in units from the world's lower left corner: trees and waters, cities with their
// names, resource points and levels. Only what is in sight is there.
class WorldLand : public engine::Node {
public:
    // What lies on the ground, below all that stands there, has this z in it.
    static constexpr int onGround = 1;

    WorldLand();

    const char* kind() const override { return "WorldLand"; }
    // Shows the land there as WorldData knows it.
    void show(const TileArea& inSight);
    void showLevels(bool shown) { levels_->setVisible(shown); }
    bool showsLevels() const { return levels_->visible(); }

private:
    using Pieces = std::vector<engine::Mosaic::Piece>;
    // What is written on an object.
    struct Words {
        engine::Label *level = nullptr, *name = nullptr;
    };

    void showScenery(const TileArea& inSight);
    void showObjects(const TileArea& inSight);
    void write(Tile place, int level, const std::string& name);

    engine::Mosaic *scenery_, *edge_, *objects_, *plates_;
    engine::Node *names_, *levels_;
    engine::Mosaic* flags_;
    std::map<Tile, Words> words_;
};

}  // namespace korvalt
