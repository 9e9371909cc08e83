#pragma once

#include <string>

#include "server/arena.pb.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// The places in the arena. One ladder holds its robots, some neighbours, and every lord who has fought.
using Fighter = Arena::Fighter;

const Arena& ladder();
// The place of a lord, from 0. One who hasn't fought yet stands behind everybody.
int placeOf(const std::string& uid);
inline bool isOnLadder(const std::string& uid) { return placeOf(uid) < ladder().fighter_size(); }
// A fighter, for changes. A newcomer begins at the bottom.
Fighter& fighterOf(const std::string& uid);

// Removes fighters from the file who no longer exist.
void leaveOutMissingFighters();

// The row of "ArenaRobot", or an empty one.
Row robotOf(const std::string& uid);
// The army that defends a fighter's place.
Army armyOf(const Fighter& fighter);

// Lets two fighters fight for a place. An attacker who beats a better one takes his place, and those between
// them move down. Nobody dies. The caller may add to the record.
Arena::Fight& duel(Player& luck, const std::string& attacker, const Army& army, const std::string& defender,
                   const Army& enemy);

}  // namespace korvalt::server
