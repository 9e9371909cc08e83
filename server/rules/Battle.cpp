#include "server/rules/Battle.h"

#include <algorithm>
#include <cmath>

#include "base/Strings.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/AllianceCity.h"
#include "server/rules/Buffs.h"
#include "server/rules/Leadership.h"
#include "server/rules/Skills.h"
#include "server/rules/StarMap.h"
#include "server/rules/Technologies.h"

namespace korvalt::server {

namespace {

using pb::PB_BattleProfile;
using pb::SseBuff;
using pb::SseUnionCity;

enum Arm { Archers = 1, Infantry, Cavalry, Machines };
Arm armOf(int soldier) { return static_cast<Arm>(soldier / 10'000); }
// Each arm is a quarter stronger against the next one of these, and the last one against the first.
bool isBetterThan(int soldier, int other) { return armOf(soldier) % Machines + 1 == armOf(other); }
constexpr double advantage = 0.25;

constexpr double oddsOfStars[] = {1, 1.2, 1.5};

// The columns name two technologies and two skills: for the life of a soldier, and for his attack.
double trainingOf(const Player& lord, const Row& row, int which) {
    const auto number = [&](const char* column) {
        const auto ids = split(row.text(column), ",");
        return ids.size() == 2 ? std::atoi(ids[which].c_str()) : 0;
    };
    return technologyBonus(lord, static_cast<pb::SseTechnology::Type>(number("EffcetTechID"))) +
           skillBonus(lord, number("EffcetSkillID"));
}

// The lord's first four skills are the same as the first four technologies of an alliance. Hitting more
// often, and more often critically, counts as a stronger attack; being hit less often counts as more life.
double artOfWar(const Player& lord, SseUnionCity::TechnologyType art) {
    return skillBonus(lord, art) + allianceBonus(lord, art);
}

Army::Soldier soldierOf(const Player& lord, const pb::SseGeneral::General& general, int soldier) {
    constexpr SseBuff::Type attackBuffs[] = {SseBuff::ArcherAttack, SseBuff::InfantryAttack,
                                             SseBuff::CavalryAttack, SseBuff::MarhineAttack};
    const Row row = tables().get("Soilder", soldier);
    if (!row) return {};
    const double life = trainingOf(lord, row, 0) + artOfWar(lord, SseUnionCity::DodgeRate) +
                        artOfWar(lord, SseUnionCity::AntiCriticalRate) +
                        buffBonus(lord, SseBuff::DecreaseHarmArmy) +
                        troopBonus(general.equipment(), TroopHelp::Protection);
    const double attack = trainingOf(lord, row, 1) + artOfWar(lord, SseUnionCity::HitRate) +
                          artOfWar(lord, SseUnionCity::CriticalRate) +
                          buffBonus(lord, attackBuffs[armOf(soldier) - Archers]) +
                          troopBonus(general.equipment(), TroopHelp::Damage) +
                          troopBonus(general.equipment(), TroopHelp::SecondBlow);
    return {row.number("HP") * (1 + life / 100) + starLife(lord, armOf(soldier)),
            row.number("Attack") * (1 + attack / 100) + starAttack(lord, armOf(soldier))};
}

// How many times as strong an army is that does more harm and suffers less, both in percent.
double timesStronger(int moreHarm, int lessHarm) {
    return std::sqrt((1 + moreHarm / 100.0) * (1 + lessHarm / 100.0));
}

void enlist(Army& army, int slot, int soldier, int number, Army::Soldier worth) {
    auto& told = *army.told.add_soilder();
    told.set_index(number > 0 ? soldier : 0);
    told.set_num(number);
    army.soldiers[slot] = worth;
}

double forceOf(const Army& army, const Army& enemy) {
    std::array<double, Army::slots> worth{};
    double enemies = 0;
    for (int i = 0; i < Army::slots; ++i) {
        const auto& soldier = enemy.soldiers[i];
        worth[i] = enemy.told.soilder(i).num() * std::sqrt(soldier.life * soldier.attack);
        enemies += worth[i];
    }
    double force = 0;
    for (int i = 0; i < Army::slots; ++i) {
        const auto& own = army.told.soilder(i);
        double beaten = 0;
        for (int j = 0; j < Army::slots; ++j)
            if (isBetterThan(own.index(), enemy.told.soilder(j).index())) beaten += worth[j];
        const double attack =
            army.soldiers[i].attack * (1 + (enemies > 0 ? advantage * beaten / enemies : 0));
        force += own.num() * std::sqrt(army.soldiers[i].life * attack);
    }
    const auto& general = army.told.general();
    return force * (1 + (general.strengh() + general.agility() + general.intelligence() + general.durable()) /
                            1000.0);
}

double forceOfAttack(const Army& army, const Army& enemy) {
    return army.whenAttacking * forceOf(army, enemy);
}
double forceOfDefence(const Army& army, const Army& enemy) {
    return army.whenDefending * forceOf(army, enemy);
}

// The share of its soldiers that the winning army loses: two in five at even odds, but soon next to nothing.
double priceOfVictory(double odds) { return std::max(0.4 / std::pow(odds, 7), 0.04 / (odds * odds)); }

// One side while the rounds of a battle are made up.
struct Side {
    explicit Side(const PB_BattleProfile::Force& force) {
        for (const auto& soldiers : force.soilder())
            kind.push_back(soldiers.index()), left.push_back(soldiers.num());
    }
    int standing() const {
        return static_cast<int>(std::ranges::count_if(left, [](int number) { return number > 0; }));
    }
    // The slot that acts next: they take turns.
    int next() {
        do last = (last + 1) % Army::slots;
        while (left[last] == 0);
        return last;
    }
    // The slot that an enemy in `slot` hits: one of the front row while it has soldiers, or of the back row
    // with `backFirst`. In a row, the slot opposite comes first. -1 when nobody is left.
    int opposite(int slot, bool backFirst, int notThis) const {
        constexpr int row = Army::slots / 2;
        for (int i = 0; i < Army::slots; ++i) {
            const int target = ((i < row) == backFirst ? row : 0) + (slot + i) % row;
            if (left[target] > 0 && target != notThis) return target;
        }
        return -1;
    }

    std::vector<int> kind, left;
    int last = Army::slots - 1;
};

int numberOf(const PB_BattleProfile::Force& army) {
    int sum = 0;
    for (const auto& soldiers : army.soilder()) sum += soldiers.num();
    return sum;
}

// Makes up the rounds in which the beaten side loses all its soldiers, and the other one `due` of them.
void tellRounds(Player& luck, PB_BattleProfile& battle, int due) {
    // From this round on, the winners never miss and beat whole slots, so that the battle comes to its end.
    // In a skirmish they always do, so it lasts half a minute at most.
    constexpr int skirmish = 200;  // soldiers
    const int enough = numberOf(battle.attacker()) + numberOf(battle.defender()) < skirmish ? 0 : 20;
    Side attacker(battle.attacker()), defender(battle.defender());
    for (int id = 1; attacker.standing() > 0 && defender.standing() > 0; ++id) {
        const bool attacks = id % 2 == 1, wins = attacks == battle.info().attackerwin();
        Side &actor = attacks ? attacker : defender, &enemy = attacks ? defender : attacker;
        const int slot = actor.next(), arm = armOf(actor.kind[slot]);
        auto& round = *battle.add_army_vs_army();
        round.set_roundid(id);
        round.set_srcpos(slot);
        int target = -1;
        for (int hits = arm == Machines ? 2 : 1; hits > 0 && enemy.standing() > 0; --hits) {
            target = enemy.opposite(slot, arm == Cavalry, target);
            if (target < 0) break;
            int fallen;
            if (wins) {
                const int all = enemy.left[target];
                const bool isLast = enemy.standing() == 1 && due > 0;  // the last ones, who must still strike
                fallen = isLast || (id < enough && roll(luck, 3) == 0) ? all / 2 : all;
                if (id < enough && !isLast && roll(luck, 10) == 0) fallen = 0;
            } else {
                fallen = (due + actor.standing() - 1) / actor.standing();
                if (enemy.left[target] < fallen)
                    target = static_cast<int>(std::ranges::max_element(enemy.left) - enemy.left.begin());
                fallen = std::min(fallen, enemy.left[target]);
                due -= fallen;
            }
            enemy.left[target] -= fallen;
            const int life = tables().get("Soilder", enemy.kind[target]).integer("HP");
            auto& hit = *round.add_hit();
            hit.set_tarpos(target);
            hit.set_drop(fallen);
            hit.set_critical(fallen > 0 && roll(luck, 6) == 0);
            const bool misses = fallen == 0 && roll(luck, 2) == 0;
            hit.set_harm(misses ? 0 : (fallen * life + 1 + roll(luck, life)) * (hit.critical() ? 3 : 2) / 2);
        }
    }
    const auto count = [](PB_BattleProfile::Force& force, const Side& side) {
        *force.mutable_soilderover() = force.soilder();
        for (int i = 0; i < Army::slots; ++i) force.mutable_soilderover(i)->set_num(side.left[i]);
    };
    count(*battle.mutable_attacker(), attacker);
    count(*battle.mutable_defender(), defender);
}

}  // namespace

Formation formationOf(const google::protobuf::RepeatedPtrField<pb::PB_Soilder>& soldiers) {
    Formation formation;
    for (const auto& some : soldiers) {
        auto& slot = *formation.Add();
        slot.set_index(some.index());
        slot.set_num(some.num());
    }
    return formation;
}

Army armyOf(const Player& lord, const pb::SseGeneral::General& general, const Formation& formation) {
    Army army;
    auto& player = *army.told.mutable_player();
    player.set_uid(lord.uid());
    player.set_name(lord.user().name());
    player.set_vip(lord.vip().level());
    player.set_level(lord.user().level());
    player.set_head(lord.user().head());
    auto& leader = *army.told.mutable_general();
    leader.set_typeid_(general.typeid_());
    leader.set_nameid(general.nameid());
    leader.set_level(general.level());
    leader.set_slevel(general.slevel());
    const Attributes attributes = attributesOf(lord, general);
    leader.set_strengh(attributes.strength);
    leader.set_agility(attributes.agility);
    leader.set_intelligence(attributes.intelligence);
    leader.set_durable(attributes.endurance);
    for (const auto& worn : general.equipment()) {
        auto& shown = *leader.add_equipment();
        shown.set_uniqid(worn.uniqid());
        shown.set_index(worn.index());
        shown.set_cfgid(worn.cfgid());
        shown.set_level(worn.level());
    }
    for (int i = 0; i < Army::slots; ++i) {
        const bool isThere = i < formation.size();
        const int soldier = isThere ? formation[i].index() : 0;
        enlist(army, i, soldier, isThere ? formation[i].num() : 0, soldierOf(lord, general, soldier));
    }
    army.whenAttacking = timesStronger(allianceBonus(lord, SseUnionCity::AttackHarm),
                                       allianceBonus(lord, SseUnionCity::AttackHarmDecrease));
    army.whenDefending = timesStronger(allianceBonus(lord, SseUnionCity::DefendHarm),
                                       allianceBonus(lord, SseUnionCity::DefendHarmDecrease));
    return army;
}

Army guardOf(const Row& row) {
    Army army;
    auto& leader = *army.told.mutable_general();
    const bool isBoss = row.has("BossLevel");
    const std::string general = isBoss ? "Boss" : "General";
    // The row names only the quality of its general. It always gets the same general of that quality.
    std::vector<Row> generals;
    for (const Row candidate : tables().getAll("General"))
        if (candidate.text("Quality") == row.text(isBoss ? "BossQuality" : "Quality"))
            generals.push_back(candidate);
    if (!generals.empty()) {
        const Row chosen = generals[row.index() % generals.size()];
        leader.set_typeid_(chosen.integer("Id"));
        leader.set_nameid(chosen.integer("NameId"));
    }
    leader.set_level(row.integer(isBoss ? "BossLevel" : "Generallevel"));
    leader.set_strengh(row.integer(general + "Str"));
    leader.set_agility(row.integer(general + "Agi"));
    leader.set_intelligence(row.integer(general + "Int"));
    leader.set_durable(row.integer(general + "Dura"));
    for (int i = 0; i < Army::slots; ++i) {
        const int soldier = row.integer("MonsterType" + std::to_string(i));
        const Row kind = tables().get("Soilder", soldier);
        enlist(army, i, soldier, row.integer("MonsterNum" + std::to_string(i)),
               {kind.number("HP"), kind.number("Attack")});
    }
    return army;
}

double strengthOf(const Army& army) {
    Army nobody;
    for (int i = 0; i < Army::slots; ++i) enlist(nobody, i, 0, 0, {});
    return forceOfAttack(army, nobody);
}

bool beats(const Army& army, const Army& enemy) {
    return forceOfAttack(army, enemy) >= forceOfDefence(enemy, army);
}

PB_BattleProfile fight(Player& attacker, const Army& army, const Army& enemy) {
    PB_BattleProfile battle;
    *battle.mutable_attacker() = army.told;
    *battle.mutable_defender() = enemy.told;
    const double force = forceOfAttack(army, enemy), enemyForce = forceOfDefence(enemy, army);
    const bool wins = force >= enemyForce;
    battle.mutable_info()->set_attackerwin(wins);
    if (wins)
        battle.mutable_info()->set_star(static_cast<int>(
            std::ranges::count_if(oddsOfStars, [&](double odds) { return force >= odds * enemyForce; })));
    const double odds = wins ? force / enemyForce : enemyForce / force;
    const int winners = numberOf(wins ? battle.attacker() : battle.defender());
    tellRounds(attacker, battle, static_cast<int>(std::lround(winners * priceOfVictory(odds))));
    return battle;
}

void takeInWounded(Player& lord, const PB_BattleProfile::Force& army) {
    std::map<int, int> fallen;
    for (int i = 0; i < army.soilderover_size(); ++i)
        fallen[army.soilder(i).index()] += army.soilder(i).num() - army.soilderover(i).num();
    for (const auto& [soldier, number] : fallen)
        if (number > 0) add(lord.mutable_soilder()->mutable_hurt(), soldier, number - number / 3);
}

void bury(Player& lord, const PB_BattleProfile::Force& army) {
    takeInWounded(lord, army);
    for (int i = 0; i < army.soilder_size(); ++i)
        if (const int fallen = army.soilder(i).num() - army.soilderover(i).num(); fallen > 0)
            add(lord.mutable_soilder()->mutable_idle(), army.soilder(i).index(), -fallen);
}

void teachAttacker(const Player& lord, pb::SseGeneral::General& leader, int lesson,
                   PB_BattleProfile& battle) {
    const int exp = expOfBattle(lord, leader, lesson);
    battle.mutable_addedexp()->set_attackeraddedexp(exp);
    battle.mutable_attacker()->mutable_general()->set_addedlevel(learn(leader, exp));
}

}  // namespace korvalt::server
