/*
 * Lets a lord light stars in a fixed order, paying star stones for each, and turns the values
 * drawn for them into bonuses for generals and soldiers. Lighting a star moves the current star
 * on, and a lit star can be given a second value, which waits as an offer until the lord takes it
 * or gives it up. The requests change only the stars, the stones and the current star. sumUp then
 * rebuilds the list of effects from the lit stars, and the bonus functions read nothing but that
 * list.
 */
#include "server/rules/StarMap.h"

#include <cmath>
#include <map>

#include "base/GameData.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Campaign.h"

namespace korvalt::server {

namespace {

using namespace GameDataStarMap;

// Star ids are a constellation's number times `constellation`, plus the star's place in it from 1.
// -1 can't be the id of a star, so nothing can be lit once all are.
constexpr int firstStar = constellation + 1, allLit = -1;
constexpr int step = unit;  // only whole numbers have an effect

void begin(Player&, pb::SseStarMap& map) { map.set_currentid(firstStar); }

void tell(Player& player, const pb::SceStarMap&, pb::SseStarMap& map) { map = player.star_map(); }

void payStones(Player& player, int stones) {
    // The check has to come first, because gainStarStones takes a negative amount without asking
    // whether the stock covers it.
    require(player.star_map().starstone() >= stones, Refusal::Impossible);
    gainStarStones(player, -stones);
}

// Rounds instead of cutting off, since a decimal from the table can land just below a whole
// number: 0.29 * 100 gives 28.999... as a double.
int inUnits(double value) { return static_cast<int>(std::lround(value * unit)); }
int draw(Player& player, const Row& star) {
    const int lowest = inUnits(star.number("ValueDown")), highest = inUnits(star.number("ValueUp"));
    // The + 1 counts both ends: between 1 and 3 units there are 3 values to draw from, 1, 2 and 3.
    return lowest + step * roll(player, (highest - lowest) / step + 1);
}

// The star to light after this one, or `allLit` when there is no further constellation.
int after(int star) {
    if (tables().get("StarMap", star + 1)) return star + 1;
    // The next id has no row, so the constellation ends here: after 10007 the division gives 1,
    // and the next one begins at 2 * 10000 + 1 = 20001.
    const int next = (star / constellation + 1) * constellation + 1;
    return tables().get("StarMap", next) ? next : allLit;
}

void light(Player& player, const Row& star) {
    const int id = star.integer("Id");
    // The chapter that a constellation needs stands in the row of its first star, so for 20003 the
    // row of 20001 is read. Chapter 0 means that none is needed.
    const Row first = tables().get("StarMap", id / constellation * constellation + 1);
    const int chapter = first.integer("ConstellationNeedChapter");
    // Only the current star can be lit, so none is skipped and none is lit twice, which keeps the
    // ids in the player's list of stars unique for find.
    require(id == player.star_map().currentid() && player.user().level() >= GameDataStarMap::unlocklevel &&
                (chapter == 0 || isCleared(player, chapter)),
            Refusal::Impossible);
    payStones(player, star.integer("ActivateCost"));
    auto& lit = *player.add_star();
    lit.set_id(id);
    lit.set_value(draw(player, star));
    player.mutable_star_map()->set_currentid(after(id));
}

// Draws another value for a lit star. The lord has paid for it, so it waits until he has chosen.
void drawAgain(Player& player, const Row& star) {
    auto* lit = find(player.mutable_star(), star.integer("Id"));
    // An offer has to be settled before another is drawn, and a star at its highest value can't be
    // drawn again, as nothing better could come of it.
    require(lit && !lit->has_offered() && lit->value() < inUnits(star.number("ValueUp")),
            Refusal::Impossible);
    payStones(player, star.integer("ResetCost"));
    // The draw covers the whole range again, so the offer may be worse than the present value,
    // which stays in force until the lord chooses.
    lit->set_offered(draw(player, star));
}

void act(Player& player, const pb::SceStarMapPointOpt& request, pb::SseStarMapPointOpt& answer) {
    const Row star = tables().get("StarMap", request.pointid());
    require(bool(star), Refusal::Impossible);
    switch (request.type()) {
        case pb::SceStarMapPointOpt::OptT_Activite:
            light(player, star);
            break;
        case pb::SceStarMapPointOpt::OptT_Reset:
            drawAgain(player, star);
            break;
        default:
            require(false, Refusal::Impossible);
    }
    // The star is surely in the list by now: light has just added it, or drawAgain has found it
    // there.
    const auto& lit = *find(player.star(), request.pointid());
    answer.set_actval(lit.value());
    answer.set_resetval(lit.offered());
}

void choose(Player& player, const pb::SceStarMapPointValueOpt& request) {
    auto* lit = find(player.mutable_star(), request.pointid());
    require(lit && lit->has_offered(), Refusal::Impossible);
    // Any type but Replace gives the offer up. Clearing it in both cases is what allows the next
    // draw.
    if (request.type() == pb::SceStarMapPointValueOpt::OptT_Replace) lit->set_value(lit->offered());
    lit->clear_offered();
}

void tellValues(Player& player, const pb::SceStarMapPointLoad& request, pb::SseStarMapPointLoad& answer) {
    const auto* lit = find(player.star(), request.pointid());
    require(lit, Refusal::Impossible);
    answer.set_pointid(lit->id());
    answer.set_activeval(lit->value());
    answer.set_resetval(lit->offered());
}

void sumUp(Player& player) {
    if (player.star().empty()) return;
    // Stars with the same target and type share one sum. The map keeps the pairs sorted, so the
    // order of the effects doesn't depend on the order of the stars.
    std::map<std::pair<int, int>, int> sums;
    for (const auto& lit : player.star()) {
        const Row star = tables().get("StarMap", lit.id());
        sums[{star.integer("EffectTarget"), star.integer("EffectType")}] += lit.value();
    }
    auto& effects = *player.mutable_star_map()->mutable_effect();
    // Starts from nothing each time, so a replaced value can't be counted beside the old one.
    effects.Clear();
    for (const auto& [helps, sum] : sums) {
        auto& effect = *effects.Add();
        effect.set_target(helps.first);
        effect.set_type(helps.second);
        effect.set_val(sum);
    }
}

// Whole numbers, as clients show them.
int bonus(const Player& player, int target, int type) {
    // sumUp makes one effect for each pair, so the first match is the whole sum. Adding half a
    // unit before the division rounds it: 2.5 units count as 3.
    for (const auto& effect : player.star_map().effect())
        if (effect.target() == target && effect.type() == type) return (effect.val() + unit / 2) / unit;
    return 0;
}

}  // namespace

void addStarMapRules(Rules& rules) {
    rules.begin(begin);
    rules.on(tell);
    rules.on(act);
    rules.on(choose);
    rules.on(tellValues);
    rules.always(sumUp);
}

void gainStarStones(Player& player, int stones) {
    pb::SseStarMap& map = *player.mutable_star_map();
    map.set_starstone(map.starstone() + stones);
}

int starBonus(const Player& player, StarHelp help) {
    // The numbers of StarHelp are the effect types of the table, so the order in that enum must
    // not change.
    return bonus(player, forGenerals, static_cast<int>(help));
}
// Each arm has two effect types in a row, attack before life: 1 and 2 for arm 1, up to 7 and 8 for
// arm 4.
int starLife(const Player& player, int arm) { return bonus(player, forSoldiers, 2 * arm); }
int starAttack(const Player& player, int arm) { return bonus(player, forSoldiers, 2 * arm - 1); }

}  // namespace korvalt::server
