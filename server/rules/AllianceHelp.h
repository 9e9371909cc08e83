#pragma once

#include <string>

#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// Members of an alliance speed up each other's buildings and research. Each of them can help with a request
// once, and five in all.
void addAllianceHelpRules(Rules& rules);

// Adds a request, to be filled in, and removes those that are over.
Alliance::Request& addRequest(Alliance& alliance);

// Lets somebody help with a request. False when it needs no help, or none of his.
bool help(Alliance::Request& request, const std::string& helper);

}  // namespace korvalt::server
