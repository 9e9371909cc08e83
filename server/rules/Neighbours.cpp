/*
 * Works out what a neighbour owns from his tile on the map and keeps him acting once he is a
 * player. Castle, army, general and prestige follow from the level and position of the tile, so
 * the values told beforehand agree with what inherit later stores. From then on growUp raises him,
 * standGuard mans his city, and provoke notes a grudge that strikeBack settles. The march with the
 * id homeDefence holds his defenders, who have to be disbanded before they can march out.
 */
#include "server/rules/Neighbours.h"

#include <algorithm>
#include <cmath>

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Buffs.h"
#include "server/rules/Buildings.h"
#include "server/rules/Equipment.h"
#include "server/rules/Generals.h"
#include "server/rules/Leadership.h"
#include "server/rules/Lord.h"
#include "server/rules/Marches.h"
#include "server/rules/Power.h"
#include "server/rules/Resources.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

namespace {

using pb::SseCity;

constexpr double lordLevelsOfCastleLevel = 2.5;
constexpr int day = 24 * 3600;

// Rounds down, but not below 1: lord levels up to 4 give castle 1, level 5 gives 2 and level 20
// gives 8.
int castleOf(int lordLevel) { return std::max(1, static_cast<int>(lordLevel / lordLevelsOfCastleLevel)); }

// A neighbour has the same army as the guards of a farm of his level, which is this row.
Row guardOf(int lordLevel) {
    // The integer division rounds down to a multiple of five: level 23 gives 20 and so row 1020,
    // and levels below 5 share row 1000.
    constexpr int farm = 1000, levelStep = 5;
    return tables().get("Resource", farm + lordLevel / levelStep * levelStep);
}

void raiseBuildings(SseCity& city, int castle) {
    for (SseCity::Construction& building : *city.mutable_construction()) {
        building.set_level(castle);
        // The level is set first because levelRow is asked about the building as it now stands.
        // Since each call starts again from the castle's level, a building that was closed at 0
        // opens by itself once the castle is high enough.
        if (levelRow(building).integer("CastleLevel") > castle) building.set_level(0);  // not open yet
    }
}

void build(Player& neighbour, int castle) {
    SseCity& city = *neighbour.mutable_city();
    for (const auto& [plot, type] : {std::pair(101, SseCity::Farm),
                                     {201, SseCity::Sawmill},
                                     {202, SseCity::Quarry},
                                     {203, SseCity::Mine}}) {
        // The fields are added without a level, which raiseBuildings sets for them together with
        // the rest of the city.
        SseCity::Construction& field = *city.add_construction();
        field.set_id(plot);
        field.set_type(type);
    }
    // This has to come before the stores are filled, since shelteredIn reads the finished city.
    raiseBuildings(city, castle);
    // This much lies in the stores without protection.
    const std::int64_t room = tables().get("Castle", castle).integer("Storage");
    for (auto& resource : *neighbour.mutable_resource()->mutable_res())
        resource.set_base(room + shelteredIn(city));
}

Formation soldiersOf(const Row& guard) {
    Formation soldiers;
    for (const char* slot : {"0", "1", "2", "3", "4", "5"}) {
        auto& some = *soldiers.Add();
        some.set_index(guard.integer(std::string("MonsterType") + slot));
        some.set_num(guard.integer(std::string("MonsterNum") + slot));
    }
    return soldiers;
}

// A number below `sides` that is always the same for a city, so that neighbours of the same level differ.
int quirkOf(const Land::Tile& city, int sides) {
    // Numbers the tiles row by row, so that no two cities on the map share a number.
    const auto tile = static_cast<unsigned>(city.y() * Land::size + city.x());
    // The unsigned product wraps at 32 bits, and its upper 16 bits are at most 65535, so the cast
    // to int can't turn negative. Tile 1 gives 40503, which is 3 for 100 sides. `sides` must be
    // above zero.
    return static_cast<int>(tile * 2'654'435'761u >> 16) % sides;
}

// Gives a neighbour this general, and puts the pieces that the general wears into the bag too.
pb::SseGeneral::General& receive(Player& neighbour, pb::SseGeneral::General general) {
    general.set_id(newId(neighbour));
    for (auto& worn : *general.mutable_equipment()) {
        giveEquipment(neighbour, worn.cfgid());
        // Relies on giveEquipment having appended the new piece to the bag.
        pb::PB_Equipment& item = *neighbour.mutable_equipment()->mutable_equipment()->rbegin();
        item.set_level(worn.level());
        item.set_generalid(general.id());
        // The general's copy and the piece in the bag now name each other, by the id of the piece
        // and that of the general.
        worn.set_uniqid(item.uniqid());
    }
    // Returns the stored general and not the parameter, so what the caller sets on him afterwards
    // is kept.
    return *neighbour.mutable_general()->add_general() = general;
}

void raiseDefence(Player& neighbour, const Land::Tile& city) {
    neighbour.mutable_soilder()->clear_idle();
    neighbour.mutable_general()->clear_general();
    pb::SseGeneral::General& general = receive(neighbour, generalOfNeighbour(city));
    // While he has a march id, generalAtHome passes him over, so he can't be picked for a second
    // army.
    general.set_marchid(homeDefence);

    pb::SseMarch::March& defence = *neighbour.mutable_march()->add_march();
    defence.set_id(homeDefence);
    defence.set_state(pb::SseMarch::Defend);
    // The march holds its own copy of the general's values, which is why growUp has to raise them
    // in both places.
    defence.set_generaltypeid(general.typeid_());
    defence.set_generalnameid(general.nameid());
    defence.set_generallevel(general.level());
    defence.set_generalslevel(general.slevel());
    *defence.mutable_soilder() = soldiersOf(guardOf(city.level()));
}

const pb::SseGeneral::General* generalAtHome(const Player& neighbour) {
    const auto& generals = neighbour.general().general();
    // March id 0 means that the general is free. The result points into the neighbour's own list
    // and is null when all generals are away.
    const auto found = std::ranges::find(generals, 0, [](const auto& general) { return general.marchid(); });
    return found == generals.end() ? nullptr : &*found;
}

// An army of the largest groups of soldiers, each as large as the general can lead it.
Formation formUp(const Player& neighbour, const pb::SseGeneral::General& general) {
    const int most = soldiersLedBy(neighbour, general);
    // A copy, so that planning an army takes no soldiers from the neighbour.
    auto idle = neighbour.soilder().idle();
    Formation formation;
    while (!idle.empty() && formation.size() < Army::slots) {
        const auto largest =
            std::ranges::max_element(idle, {}, [](const auto& group) { return group.num(); });
        auto& slot = *formation.Add();
        slot.set_index(largest->index());
        slot.set_num(std::min(most, largest->num()));
        // What exceeds the limit stays in the copy and can fill another slot: of 900 soldiers
        // under a limit of 500, the first slot takes 500 and a later one up to 400.
        add(&idle, slot.index(), -slot.num());
    }
    return formation;
}

void strikeBack(Player& neighbour, const Player::Grudge& grudge) {
    auto& soldiers = *neighbour.mutable_soilder();
    // The wounded are healed and the defence is disbanded before anything is chosen, because
    // generalAtHome and formUp count just those who are free.
    for (const auto& healed : soldiers.hurt()) add(soldiers.mutable_idle(), healed.index(), healed.num());
    soldiers.clear_hurt();
    disband(neighbour, homeDefence);
    const Player* lord = world().find(grudge.uid());
    const auto* general = generalAtHome(neighbour);
    // When one of these conditions fails, the soldiers go back on guard, as the old defence is
    // already gone.
    if (lord && general && !soldiers.idle().empty() && !isBeginner(neighbour) && !isBeginner(*lord) &&
        secondsOfShield(*lord) == 0 && !areAllies(neighbour.uid(), lord->uid()))
        sendArmy(neighbour, pb::SseMarch::AttackCityForward, *lord, general->id(),
                 formUp(neighbour, *general));
    else
        standGuard(neighbour);
}

}  // namespace

// Nobody plays the neighbours. They defend themselves, and strike back once when they are attacked.
const Feature feature([](Rules& rules) {
    rules.finish([](Player& player) { return player.mutable_grudge(); }, strikeBack);
});

void inherit(Player& neighbour, const Land::Tile& city) {
    neighbour.clear_letter();  // those are for new players
    neighbour.mutable_user()->set_level(city.level());
    neighbour.mutable_march()->set_x(city.x());
    neighbour.mutable_march()->set_y(city.y());
    // build appends its fields to the city, so inherit must run just once for a neighbour.
    build(neighbour, castleOf(city.level()));
    raiseDefence(neighbour, city);
    gainPrestige(neighbour, prestigeOfNeighbour(city));
    if (city.protect()) giveBuff(neighbour, pb::SseBuff::AttackImunity, 0, day);
}

void growUp(Player& neighbour) {
    const int level = neighbour.user().level() + 1;
    neighbour.mutable_user()->set_level(level);
    raiseBuildings(*neighbour.mutable_city(), castleOf(level));
    const Row guard = guardOf(level);
    // The table row changes every five levels. A general who is already above its level keeps his
    // own.
    for (auto& general : *neighbour.mutable_general()->mutable_general())
        general.set_level(std::max(general.level(), guard.integer("Generallevel")));
    for (auto& march : *neighbour.mutable_march()->mutable_march()) {
        // Armies on their way stay as they are. The defence gets the full numbers of the row,
        // which also makes up for its losses.
        if (march.id() != homeDefence) continue;
        march.set_generallevel(guard.integer("Generallevel"));
        *march.mutable_soilder() = soldiersOf(guard);
    }
}

int powerOfNeighbour(const Land::Tile& city) {
    constexpr int buildings = 13;
    const int castle = castleOf(city.level());
    // Follows the sum in weigh, where a building counts the square of its level. Lord level 20
    // means castle 8, so the buildings add 13 * 64 = 832.
    return powerOf(soldiersOf(guardOf(city.level()))) + buildings * castle * castle +
           powerOf(generalOfNeighbour(city));
}

int prestigeOfNeighbour(const Land::Tile& city) {
    // At level 10 this is 300 plus 0 to 99.
    return 3 * city.level() * city.level() + quirkOf(city, 100);
}

int starsOfNeighbour(const Land::Tile& city) { return 4 * city.level() + quirkOf(city, 30); }

pb::SseGeneral::General generalOfNeighbour(const Land::Tile& city) {
    constexpr int heroesFrom = 50, levelsOfStar = 4;  // levels of lords
    constexpr int quality = 10'000, families = 10;    // of equipment
    const Row guard = guardOf(city.level());
    const std::vector<int> kinds = generalsOf(guard.text("Quality"));
    // The row must allow at least one kind of general, because quirkOf divides by their number.
    auto general = newGeneral(kinds[quirkOf(city, static_cast<int>(kinds.size()))]);
    general.set_level(guard.integer("Generallevel"));
    // Level 58 gives (58 - 50) / 4 = 2, and the quirk adds 0 to 3.
    if (city.level() >= heroesFrom)
        general.set_slevel((city.level() - heroesFrom) / levelsOfStar + quirkOf(city, 4));
    for (int place = 1; place <= placesOf(general); ++place) {
        auto& worn = *general.add_equipment();
        worn.set_index(place);
        // At level 45 the ids run from 30001 to 30010. Each place moves on by one family, so the
        // first ten places get different ones.
        worn.set_cfgid((1 + city.level() / 20) * quality + 1 + (quirkOf(city, families) + place) % families);
        worn.set_level(1 + city.level() / 10 + quirkOf(city, 3));
    }
    return general;
}

std::string nearestNeighbour(const Player& lord, const std::function<bool(const Land::Tile&)>& suits) {
    const Land& land = world().land(lord.region());
    const int x0 = lord.march().x(), y0 = lord.march().y();
    // Searches square rings around the lord's own tile, which is itself left out. Within a ring
    // the rows go by rising y and the first match wins, so a corner can be chosen before a tile
    // straight ahead.
    for (int distance = 1; distance < Land::size; ++distance)
        for (int y = y0 - distance; y <= y0 + distance; ++y) {
            // The first and last row of a ring are walked in full, the rows between only at their
            // two ends. At distance 2 that makes 5 + 2 + 2 + 2 + 5 = 16 tiles.
            const bool isEdge = std::abs(y - y0) == distance;
            for (int x = x0 - distance; x <= x0 + distance; x += isEdge ? 1 : 2 * distance)
                if (const Land::Tile city = land.at(x, y); !city.uid().empty() && suits(city))
                    return city.uid();
        }
    return {};
}

// The inner call finds the table row for the level. The qualified one skips the helper above and
// turns that row into an army.
Army armyOfNeighbour(int level) { return server::guardOf(guardOf(level)); }

int floorsOfNeighbour(const Land::Tile& city) {
    // About as many floors as his army could win. No neighbour has reached the top yet.
    constexpr int firstFloor = 4;
    // The lower bound of 0 matters because a negative base with a fractional exponent has no real
    // result. Castle 10 gives 6 to the power of 1.4, which is 12 floors.
    return static_cast<int>(std::pow(std::max(0, castleOf(city.level()) - firstFloor), 1.4));
}

std::int64_t gatheredByNeighbour(const Land::Tile& city, int resource, int seconds) {
    // His army comes home every 10 to 59 minutes, and this resource is a part of what it brings.
    const int trip = 60 * (10 + quirkOf(city, 50));
    // The share lies between 0.05 and 0.44. Multiplying in 64 bits keeps a large resource id from
    // overflowing.
    const double share = 0.05 + quirkOf(city, 997) * std::int64_t{resource} % 40 / 100.0;
    // Just whole trips count: with trips of 1500 seconds, 4000 seconds bring the yield of 3000,
    // and nothing arrives before the first trip ends.
    return static_cast<std::int64_t>(guardOf(city.level()).number("Speed") * share * (seconds / trip * trip));
}

void standGuard(Player& neighbour) {
    const auto* general = generalAtHome(neighbour);
    if (general && !neighbour.soilder().idle().empty())
        setDefence(neighbour, general->id(), formUp(neighbour, *general));
}

void provoke(Player& lord, const Player& attacker) {
    constexpr int secondsToArm = 600;
    // One grudge at a time: whoever attacks while it is open is not noted, so the blow goes to the
    // first attacker.
    if (!homeOfNeighbour(lord.uid()) || lord.grudge_size() > 0) return;
    auto& grudge = *lord.add_grudge();
    grudge.set_id(newId(lord));
    grudge.set_time(lord.now() + secondsToArm);
    grudge.set_uid(attacker.uid());
}

}  // namespace korvalt::server
