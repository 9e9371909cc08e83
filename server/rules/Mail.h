#pragma once

#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// The rewards that he hasn't thrown away.
pb::SseRewardMail rewardsOf(const Player& player);

// A new letter for a player, which is told and kept by itself. Whoever writes it fills in what its type asks
// for:
//     pb::PB_Mail::Mail_DetectReport& report = *write(player,
//     pb::PB_Mail::DetectReport).mutable_detectreport();
pb::PB_Mail& write(Player& player, pb::PB_Mail::Type type);

// One from the server itself, whose texts the client knows by this key.
pb::PB_Mail::Mail_SystemText& writeText(Player& player, pb::PB_Mail::Type type, const std::string& key);
// Lays something into it, for the player to take.
void enclose(pb::PB_Mail::Mail_SystemText& letter, pb::PB_Item::Type type, int index, int number);

// The letters that a new player finds.
void greet(Player& player);

}  // namespace korvalt::server
