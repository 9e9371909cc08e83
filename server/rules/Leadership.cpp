/*
 * Works out what a general is worth from table rows, his level and stars, his equipment and his
 * lord's stars, and raises his level as experience comes in. Nothing is kept between calls, so
 * changed equipment counts at the next question. Only learn() changes the general.
 */
#include "server/rules/Leadership.h"

#include "server/Tables.h"
#include "server/rules/StarMap.h"
#include "server/rules/Technologies.h"

namespace korvalt::server {

namespace {

using pb::SseGeneral;

constexpr int forGeneral = 1, forTroops = 2;  // whom equipment helps
constexpr int experience = 5;                 // the effect that comes after those on his four attributes

// Both target and effect must match: two such pieces of level 3 and 5 with an Effect of 2 give 16.
double equipmentEffect(const Worn& equipment, int target, int effect) {
    double sum = 0;
    for (const auto& worn : equipment) {
        const Row row = tables().get("Equipment", worn.cfgid());
        if (row.integer("Target") == target && row.integer("EffectTarget") == effect)
            sum += worn.level() * row.number("Effect");
    }
    return sum;
}

Row starsOf(const SseGeneral::General& general) { return tables().get("GeneralUpgrade", general.slevel()); }

}  // namespace

Attributes attributesOf(const Player& lord, const SseGeneral::General& general) {
    const Row row = tables().get("General", general.typeid_()), stars = starsOf(general);
    const auto attribute = [&](const std::string& name, int effect) {
        const double base = row.number(name + "Base"), grown = row.number(name + "Grow");
        // Stars raise only the base, in thousandths: 80 with 250 becomes 100. The sum is cut to a
        // whole number before the lord's bonus is added.
        return static_cast<int>(base * (1 + stars.number(name + "BaseUograde") / 1000) +
                                grown * (general.level() - 1) +
                                equipmentEffect(general.equipment(), forGeneral, effect)) +
               starBonus(lord, StarHelp{effect});
    };
    return {attribute("Str", 1), attribute("Agi", 2), attribute("Int", 3), attribute("Dura", 4)};
}

int soldiersLedBy(const Player& lord, const SseGeneral::General& general) {
    return tables().get("PersonalLevel", lord.user().level()).integer("SoldiersNum") +
           soldiersAddedBy(general) + starBonus(lord, StarHelp::Soldiers);
}

int soldiersAddedBy(const SseGeneral::General& general) {
    // The star row replaces the general's own number, it isn't added to it.
    const Row row = general.slevel() > 0 ? starsOf(general) : tables().get("General", general.typeid_());
    return row.integer("SoilderAdd");
}

double troopBonus(const Worn& equipment, TroopHelp help) {
    return equipmentEffect(equipment, forTroops, static_cast<int>(help)) / 10;
}

int learn(SseGeneral::General& general, int exp) {
    const int before = general.level();
    general.set_exp(general.exp() + exp);
    // No next row means the last level, where experience just piles up.
    while (const Row next = tables().get("GeneralExp", general.level() + 1)) {
        if (general.exp() < next.integer("NeedExp")) break;
        general.set_exp(general.exp() - next.integer("NeedExp"));
        general.set_level(general.level() + 1);
    }
    return general.level() - before;
}

int lessonOf(int opponentLevel) {
    int exp = 0;
    // Needs rows in rising order of guard level; an opponent above all guards brings the last
    // row's experience.
    for (const Row point : tables().getAll("FightPoint")) {
        exp = point.integer("RewardExp");
        if (tables().get("FightPointNPC", point.integer("Monster")).integer("Generallevel") >= opponentLevel)
            break;
    }
    return exp;
}

int expOfBattle(const Player& lord, const SseGeneral::General& general, int exp) {
    const double more = technologyBonus(lord, pb::SseTechnology::BattleExp) +
                        equipmentEffect(general.equipment(), forGeneral, experience) / 10;
    // With 5 from research and 25 from equipment, 100 becomes 107.
    return static_cast<int>(exp * (1 + more / 100));
}

}  // namespace korvalt::server
