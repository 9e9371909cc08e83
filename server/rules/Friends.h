#pragma once

#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// Every lord has an invite code, neighbours too. It follows from the uid.
std::string inviteCodeOf(const std::string& uid);

}  // namespace korvalt::server
