#pragma once

#include "base/DBCManager.h"

namespace korvalt::server {

// The config tables that the client ships with. All prices, times and limits stand there:
//     const Row next = tables().get("Castle", level + 1);
const ConfigTables& tables();

}  // namespace korvalt::server
