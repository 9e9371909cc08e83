#pragma once

#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// Invite codes, what they bring to both sides, and gift codes.
void addFriendRules(Rules& rules);

// Each lord has one, neighbours too. It follows from the uid.
std::string inviteCodeOf(const std::string& uid);

}  // namespace korvalt::server
