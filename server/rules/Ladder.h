#pragma once

#include <string>

#include "server/arena.pb.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// Who stands where in the arena. One ladder holds its robots, some neighbours, and every lord who has fought.
using Fighter = Arena::Fighter;

const Arena& ladder();
// From 0; behind everybody for who hasn't fought yet.
int placeOf(const std::string& uid);
inline bool isOnLadder(const std::string& uid) { return placeOf(uid) < ladder().fighter_size(); }
// To change. A newcomer enters at the bottom.
Fighter& fighterOf(const std::string& uid);

// As a file says who is there: whoever is gone has no place any more.
void leaveOutMissingFighters();

// The row of "ArenaRobot", or an empty one.
Row robotOf(const std::string& uid);
// Who defends his place.
Army armyOf(const Fighter& fighter);

// They fight for a place: who beats a better one takes his, and those between them move down. Nobody dies.
// The record may still be added to.
Arena::Fight& duel(Player& luck, const std::string& attacker, const Army& army, const std::string& defender,
                   const Army& enemy);

}  // namespace korvalt::server
