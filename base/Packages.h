#pragma once

#include "base/Table.h"

// Packages of the table "Pay", as client and server know them.
namespace korvalt {

// Each package of gems can be bought once as a limited package, which gives more gems for the same money. The
// id of the limited one is higher by this number.
inline constexpr int toLimited = 10'000;
constexpr bool isRegular(int package) { return package >= 10001 && package <= 10005; }
inline constexpr int vipRewards = 20'000;  // VIP level 3 has the row 20003 of "PayRewards"

inline constexpr int monthCard = 20006;
inline constexpr int monthCardDays = 30, monthCardGems = 100;  // on each of these days

// The pack of VIP level n has the id vipPacks + n. Players buy the packs one after the other.
inline constexpr int vipPacks = 30'000;
constexpr bool isVipPack(int package) { return package > vipPacks && package < vipPacks + 100; }
// The pack that follows the last one bought, or the first pack if that is 0. Empty after the last pack.
inline Row nextVipPack(const Table& pay, int last) {
    for (const Row row : pay)
        if (const int id = row.integer("Id"); isVipPack(id) && id > last) return row;
    return {};
}

// A player who recharges on each day of the gem marathon gets a percentage of the gems back.
inline constexpr int marathonDays = 3, marathonPercent = 20;

inline constexpr int firstBundle = 40001, bundleCount = 3;
constexpr bool isBundle(int package) { return package >= firstBundle && package < firstBundle + bundleCount; }

}  // namespace korvalt
