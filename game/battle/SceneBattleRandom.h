#pragma once

#include <deque>

#include "game/battle/Leader.h"
#include "game/battle/Soilder.h"
#include "ui/Animation.h"
#include "ui/Dialog.h"

namespace korvalt {

// Shows a battle in another way, over the whole screen: ten soldiers for each slot run at each other. Which
// soldiers they are, and the result at the end, come from the record.
class SceneBattleRandom : public Dialog {
public:
    explicit SceneBattleRandom(pb::PB_BattleProfile battle);

private:
    void place(const pb::PB_BattleProfile::Force& force, bool attacks);
    void pan(float knob);
    void step();
    void showResult();

    struct Figure {
        Figure(SkirmishGrid& grid, SkirmishGrid::Cell cell, int kind, bool attacks, int delay,
               Animation& shown)
            : soldier(grid, cell, kind, attacks, delay), picture(shown) {}
        Soilder soldier;
        Animation& picture;
        bool strikes = false;
    };

    const pb::PB_BattleProfile battle_;
    Widget& field_;
    SkirmishGrid grid_;
    std::deque<Figure> figures_;  // the player's own side first
    int left_;                    // steps until the result
};

}  // namespace korvalt
