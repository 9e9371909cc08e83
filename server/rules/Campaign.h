#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Chapters of ten fights, one after the other, against guards who never leave their place.
void addCampaignRules(Rules& rules);

}  // namespace korvalt::server
