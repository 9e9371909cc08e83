/*
 * Keeps the city's buildings and the work that raises them. Requests to upgrade or build end in
 * startWork, which checks, takes the price and adds an entry to the action list; finishWork raises
 * the level when that entry's time is over. An action carries the id of its building, and cancel
 * and demolish look both up by it. Since the level goes up at the end of the work, nextLevelRow
 * gives the same row for paying and for refunding.
 */
#include "server/rules/Buildings.h"

#include "base/Building.h"
#include "base/GameData.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"
#include "server/rules/Technologies.h"

namespace korvalt::server {

namespace {

using pb::SseCity;

constexpr int firstBuilders = 2;

// The row of a building's level. The alliance hall has none, since it grows with the alliance.
Row rowOf(const SseCity::Construction& building, int level) {
    return tables().get(nameOf(static_cast<Building>(building.type())), level);
}

// Relies on the order of the enum: each type from Farm on counts as a field.
bool isField(const SseCity::Construction& building) { return building.type() >= SseCity::Farm; }

// Farms stand on the plots from 101 on, the other fields on those from 201 on.
bool isPlotFor(SseCity::Type field, int plot) {
    return plot > 200 ? field >= SseCity::Sawmill && field <= SseCity::Mine : field == SseCity::Farm;
}

// Here the id equals the type, so a request can name Barrack1 by its type; fields get the number
// of their plot instead. Buildings at level 0 still have to be raised, and the castle alone begins
// at 1.
void found(Player&, SseCity& city) {
    for (int type = SseCity::Castle; type <= SseCity::Depot3; ++type) {
        SseCity::Construction& building = *city.add_construction();
        building.set_id(type);
        building.set_type(static_cast<SseCity::Type>(type));
        building.set_level(type == SseCity::Castle ? 1 : 0);
    }
    city.set_buildnum(firstBuilders);
}

void startWork(Player& player, const SseCity::Construction& building) {
    SseCity& city = *player.mutable_city();
    const Row next = nextLevelRow(building);
    require(bool(next), Refusal::Impossible);
    require(!find(city.action(), building.id()), Refusal::Impossible);
    require(city.action_size() < city.buildnum(), Refusal::Queue);
    requireLevels(player, next);
    pay(player, next);
    SseCity::Action& work = *city.add_action();
    work.set_id(building.id());
    const int bonus = technologyBonus(player, pb::SseTechnology::Architecture);
    // The bonus raises the speed, it isn't a share taken off the time: 60 seconds with a bonus of
    // 20 become 6000 / 120 = 50. Whole numbers round down.
    work.set_time(player.now() + next.integer("UpgradeSec") * 100 / (100 + bonus));
}

void upgrade(Player& player, const pb::SceCityUpgrade& request) {
    const auto* building = find(player.city().construction(), request.id());
    require(building, Refusal::Impossible);
    startWork(player, *building);
}

void build(Player& player, const pb::SceCityBuild& request) {
    const auto type = static_cast<SseCity::Type>(request.type());
    require(!find(player.city().construction(), request.id()) && isPlotFor(type, request.id()) &&
                isOpenPlot(request.id(), tables().get("Castle", levelOf(player, SseCity::Castle))),
            Refusal::Impossible);
    // The field enters the list at level 0 before builders, levels and price are checked, because
    // startWork needs its entry to look up the first level. BuildingsTest expects refused requests
    // to leave the player unchanged.
    SseCity::Construction& field = *player.mutable_city()->add_construction();
    field.set_id(request.id());
    field.set_type(type);
    field.set_level(0);
    startWork(player, field);
}

void finishWork(Player& player, const SseCity::Action& work) {
    SseCity::Construction* building = find(player.mutable_city()->mutable_construction(), work.id());
    if (!building) return;
    building->set_level(building->level() + 1);
    // Counts the level just reached: 1 gives 1, 4 gives 16.
    gainExp(player, building->level() * building->level());
    countDeed(player, Deed::Building);
}

void cancel(Player& player, const pb::SceCityCancel& request) {
    SseCity& city = *player.mutable_city();
    require(find(city.action(), request.id()), Refusal::Impossible);
    // Work must have its building here; demolish and stopStrayWork remove work that would be left
    // without one.
    const SseCity::Construction building = *find(city.construction(), request.id());
    refund(player, nextLevelRow(building));
    remove(city.mutable_action(), request.id());
    // A field at level 0 is there just because of this work, so its plot becomes free again. Other
    // buildings stay at level 0.
    if (isField(building) && building.level() == 0) remove(city.mutable_construction(), request.id());
}

void demolish(Player& player, const pb::SceCityDelete& request) {
    SseCity& city = *player.mutable_city();
    const auto* field = find(city.construction(), request.id());
    require(field && isField(*field), Refusal::Impossible);
    // Work on the field ends with it, without a refund, and no longer takes up a builder.
    remove(city.mutable_action(), request.id());
    remove(city.mutable_construction(), request.id());
}

void speedUp(Player& player, const pb::SceCitySpeed& request) {
    hurry(player, player.mutable_city()->mutable_action(), request.actionid(), GameDataSpeed::buildcost);
}

void hireBuilder(Player& player, const pb::SceCityUnlockBuildNum&) {
    SseCity& city = *player.mutable_city();
    const int number = city.buildnum() + 1;
    require(number <= vipRow(player).integer("ConstructNum"), Refusal::Vip);
    // The new number picks the price: going from 2 builders to 3 costs what is asked for the
    // third.
    payGems(player, GameDataCity::unlockbuildcost(number));
    city.set_buildnum(number);
}

void stopStrayWork(Player& player) {
    SseCity& city = *player.mutable_city();
    // Stray work would keep a builder busy, since startWork counts the entries of this list.
    removeIf(city.mutable_action(),
             [&](const SseCity::Action& work) { return !find(city.construction(), work.id()); });
}

}  // namespace

void addBuildingRules(Rules& rules) {
    rules.begin(found);
    rules.mend(stopStrayWork);
    rules.on(build);
    rules.on(upgrade);
    rules.on(cancel);
    rules.on(demolish);
    rules.on(speedUp);
    rules.on(hireBuilder);
    rules.finish([](Player& player) { return player.mutable_city()->mutable_action(); }, finishWork);
}

int levelOf(const Player& player, SseCity::Type building) {
    int level = 0;
    for (const auto& construction : player.city().construction())
        if (construction.type() == building) level = std::max(level, construction.level());
    return level;
}

int barracksOf(const Player& player) {
    return std::max(levelOf(player, SseCity::Barrack1), levelOf(player, SseCity::Barrack2));
}

Row levelRow(const SseCity::Construction& building) { return rowOf(building, building.level()); }

Row nextLevelRow(const SseCity::Construction& building) { return rowOf(building, building.level() + 1); }

void requireLevels(const Player& player, const Row& row, const std::string& prefix) {
    // The prefix is joined to each column's name, so "Train" and "CastleLevel" read
    // "TrainCastleLevel". One level too low is enough to refuse.
    for (const NeededLevel& level :
         neededLevels(levelOf(player, SseCity::Castle), barracksOf(player), player.user().honorlevel()))
        require(level.reached >= row.integer(prefix + level.column), Refusal::Level);
}

}  // namespace korvalt::server
