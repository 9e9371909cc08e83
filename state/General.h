#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Table.h"
#include "state/Equipment.h"

namespace korvalt {

struct WornEquipment {
    int place = 0;  // 1 to 6
    Equipment item;
};

// A general: the player's own, or another player's as reports and rankings describe him. `typeId` is a row of
// "General", `nameId` one of "GeneralName".
struct General {
    static constexpr int places = 6;  // for equipment

    int id = 0;
    int typeId = 0, nameId = 0;
    int level = 1, exp = 0;
    int stars = 0;    // of a promoted S general
    int doubles = 0;  // copies of him, collected for the next star
    int marchId = 0;  // 0 at home, 1 the defence of the city
    std::vector<WornEquipment> worn = {};

    Row type() const;
    std::string name() const;
    std::string profession() const;
    // His picture as a whole, or only the face.
    std::string picture() const;
    std::string portrait() const;

    bool promoted() const;
    // "C", "B", "A", "S" or "SS".
    std::string quality() const;
    // The stars that players see: as an SS general he counts them from 1 again.
    int starsShown() const;
    // How many copies of him the next star takes; 0 at the top.
    int doublesNeeded() const;

    // The experience from this level to the next; 0 at the last one.
    int expNeeded() const;

    // How many places are open for equipment.
    int openPlaces() const;
    // The battle value of all that he wears.
    int power() const;
    // Whether the piece is free, and of another family than those that he wears.
    bool mayPutOn(const Equipment& item) const;

    struct Attributes {
        double strength = 0, agility = 0, intelligence = 0, endurance = 0;
    };
    // With what he wears, but without the stars of his lord's star map.
    Attributes attributes() const;
    // How many soldiers he adds to each slot of an army, also without the star map.
    int soldiers() const;
};

// How many places for equipment a general of that quality, "A", has open with so many stars.
int openPlaces(std::string_view quality, int stars = 0);
// Which generals have so many places open, as their cards show it: "A", or "3-star S" from the third star on;
// empty when none has.
std::string whoOpens(int place);

}  // namespace korvalt
