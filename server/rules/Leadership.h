#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What a general is worth in the field.

// With what he wears, and what his lord's stars give.
struct Attributes {
    int strength = 0, agility = 0, intelligence = 0, endurance = 0;
    int sum() const { return strength + agility + intelligence + endurance; }
};
Attributes attributesOf(const Player& lord, const pb::SseGeneral::General& general);

// How many soldiers a slot of his army holds, and how many of them are due to him.
int soldiersLedBy(const Player& lord, const pb::SseGeneral::General& general);
int soldiersAddedBy(const pb::SseGeneral::General& general);

// What a general's equipment does for his troops, in percent.
using Worn = google::protobuf::RepeatedPtrField<pb::PB_General::Equipment>;
enum class TroopHelp { SecondBlow = 1, Damage, Protection, March, Gathering };
double troopBonus(const Worn& equipment, TroopHelp help);

// He rises by as many levels as the experience is good for. Returns their number.
int learn(pb::SseGeneral::General& general, int exp);
// What a battle teaches a general, as in the campaign, where the guard is of this level.
int lessonOf(int opponentLevel);
// What a battle teaches him counts for more by research and equipment. Returns that.
int expOfBattle(const Player& lord, const pb::SseGeneral::General& general, int exp);

}  // namespace korvalt::server
