#pragma once

#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// Founds the alliances of neighbours, unless the region has some already.
void settleAlliances(int region);

// Plans what neighbours will do for a player who applies to their alliance, has founded one, belongs to one,
// or asks it for help. Where players can decide on an applicant, neighbours don't.
void awaitDecision(Player& player, const Alliance& alliance);
void awaitApplicants(Player& owner, const Alliance& alliance);
void keepCompany(Player& member, const Alliance& alliance);
void awaitHelp(Player& member);

}  // namespace korvalt::server
