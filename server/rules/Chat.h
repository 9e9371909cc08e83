#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/chat.pb.h"
#include "server/Rules.h"

namespace korvalt::server {

// Adds a new line of the player, to be filled in. `to` is the id of the alliance for a line to allies, and
// the reader's uid for a private one.
Player::Said& say(Player& player, pb::SseChat::ChatType type, const std::string& to = "");

// Tells the region, in red letters, of something rare that a player has done. `key` is a text that the client
// knows, with places for the player's name and for another text, `what`.
void proclaim(Player& player, const std::string& key, const std::string& what);

// Lets a neighbour say something to his alliance in a moment.
void speakUp(const std::string& neighbour);

// The lines with a higher number that the player may read, the oldest first. His own private lines are left
// out, as his client knows them.
std::vector<pb::SseChat> linesFor(const Player& player, std::int64_t after);
// All lines that the player may read, his own private ones too, for a client that has just logged in.
std::vector<pb::SseChat> linesForNewcomer(const Player& player);
std::int64_t newestLine();
// The line with that number. Refuses the request when the player may not read it, or it isn't kept any more.
const Player::Said& lineFor(const Player& player, std::int64_t number);

}  // namespace korvalt::server
