#pragma once

#include "base/Table.h"

// Packages of the table "Pay", as client and server know them.
namespace korvalt {

// Each size of gems comes once with more for nothing: as the limited package, whose id is so much higher.
inline constexpr int toLimited = 10'000;
constexpr bool isRegular(int package) { return package >= 10001 && package <= 10005; }
inline constexpr int vipRewards = 20'000;  // and the VIP level: the row of "PayRewards"

inline constexpr int monthCard = 20006;
inline constexpr int monthCardDays = 30, monthCardGems = 100;  // on each of them

// The pack of VIP level n is the row after these by n. Players buy one after the other.
inline constexpr int vipPacks = 30'000;
constexpr bool isVipPack(int package) { return package > vipPacks && package < vipPacks + 100; }
// The one to buy after that one, or after 0; none after the last.
inline Row nextVipPack(const Table& pay, int last) {
    for (const Row row : pay)
        if (const int id = row.integer("Id"); isVipPack(id) && id > last) return row;
    return {};
}

// Who recharges on each day of the gem marathon gets some of it back.
inline constexpr int marathonDays = 3, marathonPercent = 20;

inline constexpr int firstBundle = 40001, bundleCount = 3;
constexpr bool isBundle(int package) { return package >= firstBundle && package < firstBundle + bundleCount; }

}  // namespace korvalt
