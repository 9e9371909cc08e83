/*
 * Sometimes adds a piece of equipment to a battle, both to its report and to what the player owns.
 */
#include "server/rules/activities/WorldTreasures.h"

#include <string>
#include <string_view>

#include "server/Chance.h"
#include "server/rules/Equipment.h"
#include "server/rules/Items.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

void findTreasure(Player& player, const Row& point, pb::PB_BattleProfile& battle) {
    constexpr std::string_view qualities = "CBAS";
    // The roll comes last, so it is made only for players who may get something. With Treasure at
    // 30, a roll below 30 succeeds.
    if (!isRunning(player, ActivityId::WorldTreasures) || !mayGetEquipment(player) ||
        roll(player, 100) >= point.integer("Treasure"))
        return;
    // The place in the string gives the number: C is 1, B is 2, A is 3 and S is 4.
    const int quality = static_cast<int>(qualities.find(point.text("Quality"))) + 1;
    const std::string kind = std::to_string(anyEquipment(player, quality));
    *battle.add_reward() = itemOf({RewardType::Equipment, kind, 1});
    giveReward(player, RewardType::Equipment, kind, 1);
}

}  // namespace korvalt::server
