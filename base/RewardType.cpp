/*
 * Turns the server's numbers and the names in the config tables into reward types, and types back
 * into names.
 */
#include "base/RewardType.h"

#include <algorithm>
#include <iterator>

namespace korvalt {
namespace {

// In the order of RewardType, since a position here is the value there: "Gem" is at 2. A new type
// needs its name at the same place.
constexpr std::string_view names[] = {"Invalid",   "Prop",          "Gem",       "Resource",  "Prestige",
                                      "Soilder",   "Energy",        "Exp",       "Spirit",    "Score",
                                      "Equipment", "RandEquipment", "StarStone", "GeneralExp"};

}  // namespace

// 12 gives StarStone, but 13 gives Invalid, although GeneralExp has that value.
RewardType rewardType(int wireType) {
    const bool known = wireType > 0 && wireType <= static_cast<int>(RewardType::StarStone);
    return known ? static_cast<RewardType>(wireType) : RewardType::Invalid;
}

RewardType rewardType(std::string_view name) {
    const auto found = std::find(std::begin(names), std::end(names), name);
    return found == std::end(names) ? RewardType::Invalid
                                    : static_cast<RewardType>(found - std::begin(names));
}

std::string_view rewardTypeName(RewardType type) { return names[static_cast<size_t>(type)]; }

}  // namespace korvalt
