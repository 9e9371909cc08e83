#pragma once

#include <cstdint>
#include <map>
#include <utility>

#include "base/Module.h"
#include "base/Watcher.h"

namespace korvalt {

// What something gives to the life and the attack of one soldier.
struct SoldierBonus {
    double hp = 0, attack = 0;
};

// What the stars that the player has lit give to the army.
class StarMapModel : public Watcher {
public:
    StarMapModel();

    // The star to light next; negative when all are lit.
    int currentStar() const { return currentStar_; }
    int starStones() const { return starStones_; }

    // For every general.
    struct GeneralBonus {
        int strength = 0, agility = 0, intelligence = 0, endurance = 0, soldiers = 0;
    };
    GeneralBonus generalBonus() const;
    // For the soldiers of an arm, 1 to 4.
    SoldierBonus soldierBonus(int arm) const;

    Signal<> changed;

    void restoreOriginal();

private:
    int effect(int target, int type) const;

    int currentStar_ = 0, starStones_ = 0;
    std::map<std::pair<int, int>, std::int64_t> effects_;  // by target and type, in ten-thousandths
};

inline constinit Module<StarMapModel> StarMapData;

}  // namespace korvalt
