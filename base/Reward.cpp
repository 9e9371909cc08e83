/*
 * Reads the rewards out of a table row and merges lists of them. The columns that begin with Item
 * are tried before those with Reward, each first without a number and then with 0 to 15, and the
 * rewards keep that order.
 */
#include "base/Reward.h"

#include <algorithm>

namespace korvalt {

std::vector<Reward> rewardsOf(const Row& row) {
    constexpr int mostPlaces = 16;
    std::vector<Reward> rewards;
    for (const std::string kind : {"Item", "Reward"}) {
        const auto add = [&](const std::string& place) {
            const std::string type = row.text(kind + "Type" + place),
                              index = row.text(kind + "Index" + place);
            // A Gem may have a type and no index, so one filled column is enough.
            if (type.empty() && index.empty()) return;
            rewards.push_back({rewardType(type), index, row.number(kind + "Num" + place)});
        };
        add("");
        // Some rows have an empty place between two rewards.
        for (int i = 0; i < mostPlaces; ++i) add(std::to_string(i));
    }
    return rewards;
}

void add(std::vector<Reward>& rewards, const std::vector<Reward>& more) {
    for (const Reward& one : more) {
        const auto same = std::ranges::find_if(
            rewards, [&](const Reward& known) { return known.type == one.type && known.index == one.index; });
        // 5 food and 3 food become one entry of 8.
        if (same == rewards.end())
            rewards.push_back(one);
        else
            same->count += one.count;
    }
}

}  // namespace korvalt
