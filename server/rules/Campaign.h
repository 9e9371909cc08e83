#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Chapters of ten fights, one after the other, against guards who never leave their place.
void addCampaignRules(Rules& rules);

// Whether every fight of the chapter has been won.
bool isCleared(const Player& player, int chapter);

}  // namespace korvalt::server
