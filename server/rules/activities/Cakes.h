#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// A cake on each evening of the moon supper.
void addCakeRules(Rules& rules);

}  // namespace korvalt::server
