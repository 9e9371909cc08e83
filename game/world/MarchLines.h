#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/Mosaic.h"
#include "state/General.h"
#include "state/WorldData.h"
#include "ui/View.h"

namespace korvalt {

// The armies on the world map, those of the player and those that are coming to him. Each has a line of
// arrows along its way, and an icon of its general. What is out of sight has no nodes.
class MarchLines : public engine::Node {
public:
    MarchLines();

    const char* kind() const override { return "MarchLines"; }
    // Reads the armies from BattleData. False when there are none.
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
        std::function<void()> open;  // opens the window about the army
    };
    struct Line {
        Way way;
        engine::Mosaic* arrows = nullptr;  // null while no part of the way is in sight
        Widget* icon = nullptr;            // null while the general is out of sight
        int left = -1;                     // the seconds that are written on it
    };

    std::map<std::string, Way> ways() const;
    void draw();
    // False when no part of the way is in sight.
    bool draw(Line& line);
    void makeIcon(const std::string& key, Line& line);
    static void dress(Line& line);
    static void hide(Line& line);
    static void hideIcon(Line& line);

    std::map<std::string, Line> lines_;
    std::vector<std::pair<const std::string, Line>*> crossing_;  // the lines that have arrows
    engine::Rect inSight_;
};

}  // namespace korvalt
