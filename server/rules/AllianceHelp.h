#pragma once

#include <string>

#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// Members of an alliance help each other's buildings and research: each a request once, and five in all.
void addAllianceHelpRules(Rules& rules);

// A new one, to be filled in, in place of those that are over.
Alliance::Request& addRequest(Alliance& alliance);

// Somebody does what he can for a request. False when it needs no help, or none of his.
bool help(Alliance::Request& request, const std::string& helper);

}  // namespace korvalt::server
