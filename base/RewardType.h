#pragma once

#include <string_view>

namespace korvalt {

// What one can gain or pay, by the number that the server gives it (the type of a PB_Item).
enum class RewardType {
    Invalid,
    Prop,
    Gem,
    Resource,
    Prestige,
    Soilder,
    Energy,
    Exp,  // of the lord
    Spirit,
    Score,
    Equipment,
    RandEquipment,
    StarStone,
    GeneralExp,  // has no number at the server
};

// Invalid for a number that the client doesn't know.
RewardType rewardType(int wireType);

// The names that stand in the config tables.
RewardType rewardType(std::string_view name);
std::string_view rewardTypeName(RewardType type);

}  // namespace korvalt
