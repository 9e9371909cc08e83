#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/Mosaic.h"
#include "state/General.h"
#include "state/WorldData.h"
#include "ui/View.h"

namespace korvalt {

// The armies on the world map, those of the player and those that come to him: arrows all the way, and the
// general on it.
class MarchLines : public engine::Node {
public:
    MarchLines();

    const char* kind() const override { return "MarchLines"; }
    // Takes them from BattleData. False when there are none.
    bool refresh();
    // Shows the arrows there, in units from the world's lower left corner.
    void show(engine::Rect inSight);
    // Puts the generals where they are now.
    void move();

private:
    struct Way {
        Tile from, to;
        std::int64_t start = 0, reach = 0;  // server seconds
        const char* arrow = nullptr;        // a picture
        General general;
        std::function<void()> open;  // tells of the army
    };
    struct Line {
        Way way;
        engine::Mosaic* arrows;
        View icon;
        std::int64_t left = -1;  // the seconds that are written on it
    };

    std::map<std::string, Way> ways() const;
    void draw(Line& line) const;

    std::map<std::string, Line> lines_;
    engine::Rect inSight_;
};

}  // namespace korvalt
