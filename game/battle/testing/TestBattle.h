/*
 * Builds a battle record in memory, step by step. The constructor sets the outcome, the two
 * leaders and empty slots; attacker() and defender() fill the slots, and round() adds blows and
 * lowers the numbers left. Place the soldiers before the first round, since placing them again
 * resets what is left. The record is public, so a test can change any other field itself.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "base/Config.h"
#include "protocol/battle.pb.h"

namespace korvalt {

// The record of a battle as a server writes it, one blow after the other:
//     TestBattle battle;
//     battle.attacker(0, 20002, 800);
//     battle.defender(0, 10001, 500);
//     battle.round({{.slot = 0, .target = 0, .harm = 5000, .drop = 500}});
// The attacker is the player.
class TestBattle {
public:
    using Record = pb::PB_BattleProfile;

    TestBattle() {
        record.mutable_info()->set_type(Record::City_Vs_Player);
        // Rounds don't change this. A test of a defeat must set it in the record, whatever the
        // blows do.
        record.mutable_info()->set_attackerwin(true);
        lead(*record.mutable_attacker(), Config->uid(), "Aldous", 20006, 120);
        lead(*record.mutable_defender(), "neighbour", "Hroald", 20011, 80);
    }

    void attacker(int slot, int soldier, int number) {
        place(*record.mutable_attacker(), slot, soldier, number);
    }
    void defender(int slot, int soldier, int number) {
        place(*record.mutable_defender(), slot, soldier, number);
    }

    // The target is a slot of the other side. Only drop lowers its number; harm is just written
    // down.
    struct Blow {
        int slot = 0, target = 0, harm = 0, drop = 0;
        bool critical = false;
    };
    // The sides take turns, beginning with the attacker.
    void round(const std::vector<Blow>& blows) {
        auto& round = *record.add_army_vs_army();
        // Counts the round just added, so ids start at 1. Odd rounds hit the defender, even ones
        // the attacker.
        round.set_roundid(record.army_vs_army_size());
        // One slot strikes in a round: that of the first blow counts, those of the others are
        // ignored. An empty round still uses up a turn.
        if (!blows.empty()) round.set_srcpos(blows.front().slot);
        auto& enemy = round.roundid() % 2 ? *record.mutable_defender() : *record.mutable_attacker();
        for (const Blow& blow : blows) {
            auto& hit = *round.add_hit();
            hit.set_tarpos(blow.target);
            hit.set_harm(blow.harm);
            hit.set_drop(blow.drop);
            hit.set_critical(blow.critical);
            // A blow at a slot that doesn't exist stays in the record but costs nobody soldiers.
            if (blow.target < 0 || blow.target >= enemy.soilderover_size()) continue;
            auto& left = *enemy.mutable_soilderover(blow.target);
            // A drop of 600 from 500 leaves 0.
            left.set_num(std::max(0, left.num() - blow.drop));
        }
    }

    Record record;

private:
    static void lead(Record::Force& army, const std::string& uid, const char* name, int general,
                     int attribute) {
        army.mutable_player()->set_uid(uid);
        army.mutable_player()->set_name(name);
        army.mutable_player()->set_vip(4);
        auto& leader = *army.mutable_general();
        leader.set_typeid_(general);
        leader.set_nameid(general);
        leader.set_level(12);
        leader.set_strengh(attribute);
        leader.set_agility(80);
        leader.set_intelligence(attribute / 4);
        leader.set_durable(60);
        // The slots must exist before place() can change them by index, so a slot has to be from 0
        // to 5.
        for (int slot = 0; slot < 6; ++slot) army.add_soilder(), army.add_soilderover();
    }
    static void place(Record::Force& army, int slot, int soldier, int number) {
        // Filled alike before and after the battle, so that an army has no losses until a round
        // takes some.
        for (auto* stack : {army.mutable_soilder(slot), army.mutable_soilderover(slot)}) {
            stack->set_index(soldier);
            stack->set_num(number);
        }
    }
};

}  // namespace korvalt
