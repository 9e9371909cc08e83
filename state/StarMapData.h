#pragma once

#include <cstdint>
#include <map>
#include <utility>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"

namespace korvalt {

// A bonus to the life and the attack of one soldier.
struct SoldierBonus {
    double hp = 0, attack = 0;
};

// The stars that the player lights one after the other, and what they give to his army. They are named by
// their ids in "StarMap".
class StarMapModel : public Watcher {
public:
    StarMapModel();

    // The star to light next; negative when all are lit, and 0 before the server has told.
    int currentStar() const { return currentStar_; }
    int starStones() const { return starStones_; }

    // For every general.
    struct GeneralBonus {
        int strength = 0, agility = 0, intelligence = 0, endurance = 0, soldiers = 0;
    };
    GeneralBonus generalBonus() const;
    // For the soldiers of an arm, 1 to 4.
    SoldierBonus soldierBonus(int arm) const;

    // The value of a lit star, and the one that was drawn to replace it, while the player has to choose
    // between them. `offered` is 0 when there is no such choice.
    struct Values {
        double now = 0, offered = 0;
    };
    // Null until the server has told of them.
    const Values* values(int star) const;

    void look();
    void askFor(int star);
    // Only one of these orders can be under way.
    void light();
    void drawAgain(int star);
    enum class Choice { Keep = 1, Replace };
    void choose(int star, Choice choice);

    Signal<> changed;
    // The values of the star that was asked for.
    Signal<> valuesChanged;
    // A new value was drawn for this star. After askFor() the player can choose between the two.
    Signal<int> drawn;
    Signal<Choice> chosen;
    OneAtATime orders;

    void restoreOriginal();

private:
    int effect(int target, int type) const;

    int currentStar_ = 0, starStones_ = 0;
    std::map<std::pair<int, int>, std::int64_t> effects_;  // by target and type, in ten-thousandths
    int valuedStar_ = 0;
    Values values_;
    Question map_, star_;
};

inline constinit Module<StarMapModel> StarMapData;

}  // namespace korvalt
