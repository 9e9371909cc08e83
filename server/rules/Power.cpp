/*
 * Boils a player down to one number for power and to ratings in half stars. Soldiers count by a
 * force made of health and attack, which is divided by a constant to bring it onto the scale of
 * buildings, research and generals. weigh stores the total with the player, while rate works out
 * the stars when the client asks. The two powerOf functions use the same measures for armies and
 * generals outside a player's data.
 */
#include "server/rules/Power.h"

#include <algorithm>
#include <cmath>

#include "server/Tables.h"
#include "server/rules/Buildings.h"

namespace korvalt::server {

namespace {

constexpr double forceOfOnePower = 3;

// The square root of health times attack lets both count equally. A hundred soldiers with 4 health
// and 9 attack have a force of 600, which is a power of 200.
double forceOf(const auto& soldiers) {
    double force = 0;
    for (const auto& some : soldiers) {
        const Row row = tables().get("Soilder", some.index());
        force += some.num() * std::sqrt(row.number("HP") * row.number("Attack"));
    }
    return force;
}

double armyForce(const Player& player) {
    // Soldiers in marches are counted from the marches, so an army keeps its weight while it is
    // away or on guard.
    double force = forceOf(player.soilder().idle()) + forceOf(player.soilder().hurt());
    for (const auto& march : player.march().march()) force += forceOf(march.soilder());
    return force;
}

double equipmentPower(const Player& player) {
    double power = 0;
    // Pieces that merely lie in the bag don't count.
    for (const auto& item : player.equipment().equipment())
        if (item.generalid() > 0)
            power += item.level() * tables().get("Equipment", item.cfgid()).number("Power");
    return power;
}

int sumOfLevels(const auto& list) {
    int sum = 0;
    for (const auto& entry : list) sum += entry.level();
    return sum;
}

void weigh(Player& player) {
    // The sum keeps its fractions until it is stored. Worn equipment comes in through
    // powerOf(general), so equipmentPower must not be added here as well.
    double power = armyForce(player) / forceOfOnePower;
    for (const auto& building : player.city().construction()) power += building.level() * building.level();
    for (const auto& known : player.technology().tech()) power += known.level() * known.level();
    for (const auto& general : player.general().general()) power += powerOf(general);
    player.mutable_user()->set_power(static_cast<int>(power));
}

// Compares the player, in half stars, with what is good for the level of his castle.
void rate(Player& player, const pb::ScePowerStarLoad&, pb::SsePowerStar& stars) {
    const double castle = levelOf(player, pb::SseCity::Castle);
    const auto halfStars = [](double owned, double good) {
        // `good` earns the full 10 half stars, more doesn't help, and fractions are dropped: 29 of
        // 60 gives 4. `good` must be above zero.
        return static_cast<int>(std::clamp(10 * owned / good, 0.0, 10.0));
    };
    int bestGeneral = 0;
    for (const auto& general : player.general().general())
        bestGeneral = std::max(bestGeneral, general.level());
    // The stored VIP level is one above the one that players see, so 15 earns all stars.
    stars.set_vip(halfStars(player.vip().level() - 1, 14));
    // castle is a double, so none of these divisions cuts anything off: castle 4 asks for 48
    // levels.
    stars.set_tech(halfStars(sumOfLevels(player.technology().tech()), 18 * castle * 2 / 3));
    stars.set_skill(halfStars(sumOfLevels(player.skill().skill()), 12 * castle / 2));
    stars.set_general(halfStars(bestGeneral, 2 * castle));
    stars.set_equipment(halfStars(equipmentPower(player), 20 * castle * castle));
    stars.set_soilder(halfStars(armyForce(player), 1500 + 60 * std::pow(castle, 3.1)));
}

}  // namespace

void addPowerRules(Rules& rules) {
    rules.on(rate);
    rules.always(weigh);
}

int powerOf(const Formation& soldiers) { return static_cast<int>(forceOf(soldiers) / forceOfOnePower); }

int powerOf(const pb::SseGeneral::General& general) {
    // A general of level 12 with one piece of level 3 and power 20 comes to 120 + 60 = 180.
    int power = 10 * general.level();
    for (const auto& worn : general.equipment())
        power += worn.level() * tables().get("Equipment", worn.cfgid()).integer("Power");
    return power;
}

}  // namespace korvalt::server
