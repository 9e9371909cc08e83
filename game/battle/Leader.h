#pragma once

#include <array>
#include <optional>
#include <string>

#include "protocol/battle.pb.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// What a record doesn't say of its battle.
struct BattleOccasion {
    int fightPoint = 0;        // of the campaign
    std::optional<int> stars;  // that were won there
    int towerLevel = 0;
    int activityFight = 0;    // a row of "ActivityNPC"
    std::string sharer = {};  // who has shared the report of it
};

// Who leads an army into a battle: a general, or one of the computer's.
struct Leader {
    std::string name, profession, quality;
    std::string head, portrait;  // pictures
    int level = 0;
    std::array<int, 4> attributes{};  // strength, agility, intelligence, endurance
    std::optional<General> general;   // none of the computer's
};

Leader attackerOf(const pb::PB_BattleProfile& battle);
// Campaign, tower, arena and activity have opponents of their own, whoever stands in the record.
Leader defenderOf(const pb::PB_BattleProfile& battle, const BattleOccasion& occasion);

// Fills the two panels above the battlefield.
void showLeaders(const View& screen, const pb::PB_BattleProfile& battle, const BattleOccasion& occasion,
                 const Leader& attacker, const Leader& defender);

}  // namespace korvalt
