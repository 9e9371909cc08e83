#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What a general is worth in the field.

// The attributes of a general, with what his equipment and his lord's stars add.
struct Attributes {
    int strength = 0, agility = 0, intelligence = 0, endurance = 0;
    int sum() const { return strength + agility + intelligence + endurance; }
};
Attributes attributesOf(const Player& lord, const pb::SseGeneral::General& general);

// How many soldiers a slot of his army holds, and how many of them he adds himself.
int soldiersLedBy(const Player& lord, const pb::SseGeneral::General& general);
int soldiersAddedBy(const pb::SseGeneral::General& general);

// What a general's equipment does for his troops, in percent.
using Worn = google::protobuf::RepeatedPtrField<pb::PB_General::Equipment>;
enum class TroopHelp { SecondBlow = 1, Damage, Protection, March, Gathering };
double troopBonus(const Worn& equipment, TroopHelp help);

// Gives a general experience. Returns by how many levels he rises.
int learn(pb::SseGeneral::General& general, int exp);
// The experience that a battle against an opponent of this level brings: as much as in the campaign, where
// the guard has this level.
int lessonOf(int opponentLevel);
// The experience that a general gets from a battle: research and his equipment add to it.
int expOfBattle(const Player& lord, const pb::SseGeneral::General& general, int exp);

}  // namespace korvalt::server
