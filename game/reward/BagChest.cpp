/*
 * Works out what a chest held by comparing two counts. The constructor lists the possible prizes
 * together with what the player owns of each, so it must run before the chest is opened; found()
 * counts again and must wait until the state holds the new amounts. A kind that owned() can't
 * count is 0 both times and so isn't found.
 */
#include "game/reward/BagChest.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <string>

#include "base/DBCManager.h"
#include "state/CityRes.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr int chest = 24, special = 30;  // "type" of the items

double owned(const Reward& reward) {
    const int index = std::atoi(reward.index.c_str());
    switch (reward.type) {
        case RewardType::Gem:
            return UserData->gems();
        case RewardType::Prop:
            return StorageData->count(index);
        case RewardType::Soilder:
            return SoilderData->idle(index);
        case RewardType::Resource: {
            // The index of a resource is matched as text with the icon of its row, not as a
            // number.
            const auto row = std::ranges::find(cityRes, reward.index, &ResourceRow::icon);
            return row == std::end(cityRes) ? 0 : static_cast<double>(ResourceData->value(row->resource));
        }
        default:
            return 0;
    }
}

}  // namespace

BagChest::BagChest(const Row& item) {
    const auto add = [this](const Reward& prize) { prizes_.push_back({prize, owned(prize)}); };
    if (item.integer("type") == chest) {
        const char* const pool = item.integer("Param0") == 1 ? "Free" : "Gem50";
        for (const Row row : DBCManager->getAll("Dailylottery"))
            if (row.integer(pool) == 1) add(rewardsOf(row).front());
    } else if (item.integer("type") == special && item.integer("Param1") > 0) {
        add({RewardType::Prop, item.text("Param0"), static_cast<double>(item.integer("Param1"))});
    }
}

std::vector<Reward> BagChest::found() const {
    std::vector<Reward> found;
    for (const auto& [one, before] : prizes_) {
        // Rounded down, since resources also grow a little meanwhile.
        const double times = std::floor((owned(one) - before) / one.count);
        // With a prize of 5,000, a count of 20,340 before and 30,352 now gives 10,012 / 5,000, so
        // times is 2 and 10,000 are reported. If the amount fell meanwhile, times is negative and
        // the prize is left out.
        if (times > 0) found.push_back({one.type, one.index, one.count * times});
    }
    return found;
}

}  // namespace korvalt
