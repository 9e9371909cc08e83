#pragma once

#include <vector>

#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// Gives a random one of the prizes, by the chances in their rows.
Row drawPrize(Player& player, const std::vector<Row>& prizes);

}  // namespace korvalt::server
