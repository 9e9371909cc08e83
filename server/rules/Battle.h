#pragma once

#include <array>

#include "base/Table.h"
#include "protocol/battle.pb.h"
#include "server/Rules.h"

namespace korvalt::server {

// Battles, whatever they are for:
//     pb::PB_BattleProfile battle = fight(player, armyOf(player, general, request.soilder()), guardOf(row));
//     takeInWounded(player, battle.attacker());
// The record holds the result and all that the client shows. The caller adds what the battle was about.

// An army as it goes into a battle.
struct Army {
    static constexpr int slots = 6;

    pb::PB_BattleProfile::Force told;
    struct Soldier {
        double life = 0, attack = 0;  // with all that helps him
    };
    std::array<Soldier, slots> soldiers;
    // By what factor the lord's alliance makes the army stronger on either side.
    double whenAttacking = 1, whenDefending = 1;
};
using Formation = google::protobuf::RepeatedPtrField<pb::SseSoilder::Soilder>;
Formation formationOf(const google::protobuf::RepeatedPtrField<pb::PB_Soilder>& soldiers);
Army armyOf(const Player& lord, const pb::SseGeneral::General& general, const Formation& formation);
// The army that a row of "FightPointNPC", "Resource" or "ActivityNPC" describes. Where a boss leads it, the
// columns of the general begin with "Boss".
Army guardOf(const Row& row);

// How strong the army is in an attack, whoever the enemy is.
double strengthOf(const Army& army);
// Whether the army is strong enough to win when it attacks.
bool beats(const Army& army, const Army& enemy);
// The stronger army wins, and if both are equally strong, the attacker. The loser loses all soldiers who
// fought.
pb::PB_BattleProfile fight(Player& attacker, const Army& army, const Army& enemy);

// A third of the fallen soldiers are dead, and the others can be healed.
void takeInWounded(Player& lord, const pb::PB_BattleProfile::Force& army);
// The same for an army that has fought without a march. Its soldiers still count as being at home, so the
// fallen are taken from there.
void bury(Player& lord, const pb::PB_BattleProfile::Force& army);

// The general who has attacked learns from it, and the record tells how much.
void teachAttacker(const Player& lord, pb::SseGeneral::General& leader, int lesson,
                   pb::PB_BattleProfile& battle);

}  // namespace korvalt::server
