#pragma once

#include <string>

#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// Members of an alliance help each other's buildings and research: each a request once, and five in all.
void addAllianceHelpRules(Rules& rules);

// Somebody does what he can for a request. False when it needs no help, or none of his.
bool help(Alliance::Request& request, const std::string& helper);

}  // namespace korvalt::server
