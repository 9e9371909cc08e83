#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Letters, from other players and from the server.
void addMailRules(Rules& rules);

// A new letter for a player, which is told and kept by itself. Whoever writes it fills in what its type asks
// for:
//     pb::PB_Mail::Mail_DetectReport& report = *write(player,
//     pb::PB_Mail::DetectReport).mutable_detectreport();
pb::PB_Mail& write(Player& player, pb::PB_Mail::Type type);

// The letters that a new player finds.
void greet(Player& player);

}  // namespace korvalt::server
