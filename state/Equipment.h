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
    bool active = true;        // one for a time may wait for the player to begin it
    std::int64_t expires = 0;  // server seconds, 0 for never

    Row row() const;
    int quality() const { return row().integer("Quality"); }  // 1 green, 2 blue, 3 purple, 4 orange
    // A general is helped by one of each family only.
    int family() const { return kind % 1000; }

    int power() const { return level * row().integer("Power"); }
    // The gold it costs to feed it to another.
    int price() const { return level * row().integer("GoldCost"); }

    int topLevel() const;
    // From the level below to this one; 0 above the top level.
    int expFor(int level) const;
    // All that went into it, and what another gains by it.
    int totalExp() const;
    // What becomes of it when it gains so much. Above the top level nothing counts.
    Equipment grown(int gained) const;

    std::string icon() const;
    // A piece of an event, which can't be enhanced: the lantern, and the helmet until the player begins it.
    bool ofEvent() const;

    // With what it helps, and how much, in the player's language: "Speed", "2.5%".
    std::string attribute() const;
    std::string effect() const;
    // By which part of it the troops gather faster.
    double gathering() const;
};

}  // namespace korvalt
