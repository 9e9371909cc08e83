#pragma once

#include <array>
#include <optional>
#include <string>

#include "protocol/battle.pb.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// What the record of a battle doesn't contain.
struct BattleOccasion {
    int fightPoint = 0;        // of the campaign
    std::optional<int> stars;  // won in that fight
    int towerLevel = 0;
    int activityFight = 0;    // a row of "ActivityNPC"
    std::string sharer = {};  // the lord who shared the report
};

// The leader of an army in a battle: a player's general, or an opponent from the tables.
struct Leader {
    std::string name, profession, quality;
    std::string head, portrait;  // pictures
    int level = 0;
    std::array<int, 4> attributes{};  // strength, agility, intelligence, endurance
    std::optional<General> general;   // only for players' generals
};

Leader attackerOf(const pb::PB_BattleProfile& battle);
// In the campaign, the tower, the arena and activities the opponent comes from the tables, whatever the
// record says.
Leader defenderOf(const pb::PB_BattleProfile& battle, const BattleOccasion& occasion);

// Fills the two panels above the battlefield.
void showLeaders(const View& screen, const pb::PB_BattleProfile& battle, const BattleOccasion& occasion,
                 const Leader& attacker, const Leader& defender);

}  // namespace korvalt
