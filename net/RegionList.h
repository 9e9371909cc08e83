#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "net/PlatformBase.h"

namespace korvalt {

// Reads the update server's "region_list.txt": {"root": [countries with their regions]}. Nothing when the
// file has another form. Regions without a number are left out.
std::optional<std::vector<ServerCountry>> readRegionList(std::string_view json);

}  // namespace korvalt
