#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/chat.pb.h"
#include "server/Rules.h"

namespace korvalt::server {

// A new line of the player, to be filled in. One to allies needs the id of their alliance, and one to a
// single reader his uid.
Player::Said& say(Player& player, pb::SseChat::ChatType type, const std::string& to = "");

// Tells the region in red of something rare that a player has done. The client has the text by this key, with
// the player's name and another text in its places.
void proclaim(Player& player, const std::string& key, const std::string& what);

// A neighbour will say a word to his alliance.
void speakUp(const std::string& neighbour);

// Lines with a higher number that the player may read, the oldest first. His own private ones he knows.
std::vector<pb::SseChat> linesFor(const Player& player, std::int64_t after);
// All lines for who comes in, and his own private ones with them.
std::vector<pb::SseChat> linesForNewcomer(const Player& player);
std::int64_t newestLine();
// The line of that number. Refuses the request when he may not read it, or nobody remembers it.
const Player::Said& lineFor(const Player& player, std::int64_t number);

}  // namespace korvalt::server
