#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Label.h"
#include "engine/Mosaic.h"
#include "state/WorldData.h"

namespace korvalt {

// Everything that WorldData knows about the land: cities with their names, resource points, mountains and
// lakes, and flags with levels. It counts in units from the world's lower left corner, and has a layer for
// each texture.
class WorldLand : public engine::Node {
public:
    WorldLand();

    const char* kind() const override { return "WorldLand"; }
    // Shows what stands in this area, and removes everything else.
    void show(const TileArea& inSight);
    void showLevels(bool shown) { levels_->setVisible(shown); }
    bool showsLevels() const { return levels_->visible(); }

private:
    struct Pieces {
        std::vector<engine::Mosaic::Piece> objects, plates, flags;
    };
    // What is written on an object.
    struct Words {
        engine::Label *name, *level;
        bool inSight = true;
    };

    void drawObject(const LandObject& object, Tile place, Pieces& pieces);
    void write(const LandObject& object, Tile place, engine::Vec2 flag);
    Words wordsAt(Tile place);

    engine::Mosaic *objects_, *plates_, *flags_;
    engine::Node *names_, *levels_;
    std::map<Tile, Words> words_;
};

}  // namespace korvalt
