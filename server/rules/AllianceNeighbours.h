#pragma once

#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// The alliances that were always there. Does nothing where there are some already.
void settleAlliances(int region);

// What they will do for a player who applies to them, has founded an alliance, belongs to one, or asks it for
// help. Where players decide, neighbours don't.
void awaitDecision(Player& player, const Alliance& alliance);
void awaitApplicants(Player& owner, const Alliance& alliance);
void keepCompany(Player& member, const Alliance& alliance);
void awaitHelp(Player& member);

}  // namespace korvalt::server
