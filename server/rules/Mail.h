#pragma once

#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// The rewards that the player hasn't deleted.
pb::SseRewardMail rewardsOf(const Player& player);

// A new letter for a player, which is sent and saved automatically. The caller fills in the part for its
// type:
//     pb::PB_Mail::Mail_DetectReport& report = *write(player,
//     pb::PB_Mail::DetectReport).mutable_detectreport();
pb::PB_Mail& write(Player& player, pb::PB_Mail::Type type);

// A letter from the server itself. `key` names texts that the client knows.
pb::PB_Mail::Mail_SystemText& writeText(Player& player, pb::PB_Mail::Type type, const std::string& key);
// Adds an item to the letter, for the player to take.
void enclose(pb::PB_Mail::Mail_SystemText& letter, pb::PB_Item::Type type, int index, int number);

// The letters that a new player finds.
void greet(Player& player);

}  // namespace korvalt::server
