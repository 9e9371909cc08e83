#pragma once

#include <vector>

#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// Gives one of the prizes, by the chances that stand in their rows.
Row drawPrize(Player& player, const std::vector<Row>& prizes);

}  // namespace korvalt::server
