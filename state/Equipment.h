#pragma once

#include <cstdint>
#include <string>

#include "base/Table.h"

namespace korvalt {

// A piece of equipment: one in the player's bag, or what another player's general wears, of which no more is
// known than kind and level.
struct Equipment {
    int id = 0;
    int kind = 0;  // the row of "Equipment"
    int level = 1;
    int exp = 0;               // towards the next level
    int generalId = 0;         // who wears it, 0 when it is free
    bool active = true;        // false while a time-limited piece waits to be activated
    std::int64_t expires = 0;  // server seconds, 0 for never

    Row row() const;
    int quality() const { return row().integer("Quality"); }  // 1 green, 2 blue, 3 purple, 4 orange
    // A general can wear only one piece of each family.
    int family() const { return kind % 1000; }

    int power() const { return level * row().integer("Power"); }
    // The gold it costs to feed it to another.
    int price() const { return level * row().integer("GoldCost"); }

    int topLevel() const;
    // The experience from the level below to this one; 0 above the top level.
    int expFor(int level) const;
    // All the experience in it. A piece that it is fed to gains as much.
    int totalExp() const;
    // The piece as it will be after gaining so much experience. Above the top level nothing counts.
    Equipment grown(int gained) const;

    std::string icon() const;
    // A piece of an event, which can't be enhanced: the lantern, and the helmet until the player activates
    // it.
    bool ofEvent() const;

    // What it improves and by how much, in the player's language: "Speed", "2.5%".
    std::string attribute() const;
    std::string effect() const;
    // How much faster it lets the troops gather, as a fraction: 0.1 is 10%.
    double gathering() const;
};

}  // namespace korvalt
