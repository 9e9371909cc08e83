#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "net/PlatformBase.h"

namespace korvalt {

// What the update server's "region_list.txt" says: {"root": [countries with their regions]}. Nothing when it
// says something else. What has no number is left out.
std::optional<std::vector<ServerCountry>> readRegionList(std::string_view json);

}  // namespace korvalt
