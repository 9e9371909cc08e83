/*
 * Keeps the arena's ranking and fights its duels. The order of the fighters in the list is the
 * ranking, with the best at index 0; scores are kept beside it and don't sort it. ladder() founds
 * the list when it is empty, and placeOf and fighterOf go through it, so even a question about a
 * place may change the world. A duel looks up both fighters, fights, moves points and then perhaps
 * places.
 */
#include "server/rules/Ladder.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <set>

#include "base/GameData.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Neighbours.h"

namespace korvalt::server {

namespace {

constexpr int topScore = 5000;
constexpr int day = 24 * 3600;

void addNeighbours(std::multimap<int, Fighter>& fighters) {
    constexpr int region = 1, lowest = 20, highest = 70, step = 5, ofEachLevel = 2;
    std::map<int, int> found;
    // (70 - 20) / 5 + 1 makes 11 steps of levels, with two cities each: 22.
    constexpr int wanted = ((highest - lowest) / step + 1) * ofEachLevel;
    int left = wanted;
    for (int tile = 0; left > 0 && tile < Land::size * Land::size; ++tile) {
        const Land::Tile city = world().land(region).at(tile % Land::size, tile / Land::size);
        // Dividing by the step groups the levels: 20 to 24 all give 4. Once a group has its two
        // cities, further ones are passed over.
        if (city.uid().empty() || city.level() < lowest || found[city.level() / step] == ofEachLevel)
            continue;
        ++found[city.level() / step];
        --left;
        Fighter neighbour;
        neighbour.set_uid(city.uid());
        const Army army = armyOfNeighbour(city.level());
        const auto& leader = army.told.general();
        neighbour.mutable_general()->set_typeid_(leader.typeid_());
        neighbour.mutable_general()->set_nameid(leader.nameid());
        neighbour.mutable_general()->set_level(leader.level());
        fighters.emplace(powerOfNeighbour(city), neighbour);
    }
}

void found(Arena& arena) {
    std::multimap<int, Fighter> fighters;  // the weakest first
    for (const Row robot : tables().getAll("ArenaRobot"))
        fighters.emplace(robot.integer("Power"), Fighter())->second.set_uid(robot.text("Id"));
    addNeighbours(fighters);
    // At least 1, because a single fighter would otherwise mean a division by 0.
    const int steps = std::max(1, static_cast<int>(fighters.size()) - 1);
    for (auto fighter = fighters.rbegin(); fighter != fighters.rend(); ++fighter) {
        // Goes from the strongest down, and the number of fighters added so far serves as the
        // place. Scores fall evenly: if the first score were 1000, five fighters would get 5000,
        // 4000, 3000, 2000 and 1000.
        fighter->second.set_score(topScore -
                                  (topScore - GameDataArena::firstscore) * arena.fighter_size() / steps);
        *arena.add_fighter() = fighter->second;
    }
}

// The more unlikely the victory, the more it counts.
int worthOf(const Fighter& winner, const Fighter& loser) {
    // A fighter with `tenfold` points more should win ten times as often.
    constexpr int most = 40, tenfold = 400;
    // Equal scores give 40 / 2 = 20 points. A winner who was 400 behind gets 36, one who was 400
    // ahead gets 4. Far ahead it would round to 0, so 1 is the least.
    return std::max(1, static_cast<int>(std::lround(
                           most / (1 + std::pow(10.0, (winner.score() - loser.score()) / double{tenfold})))));
}

// Swaps step by step instead of once, so that those in between keep their order and each drop one
// place. From 5 to 2, the former 2, 3 and 4 become 3, 4 and 5.
void moveUp(Arena& arena, int from, int to) {
    for (; from > to; --from) arena.mutable_fighter()->SwapElements(from, from - 1);
}

}  // namespace

void leaveOutMissingFighters() {
    constexpr int enough = 10;  // to offer rivals from
    std::set<std::string> fighters;
    auto& all = *world().changeArena().mutable_fighter();
    // Leaves out those who are neither robots nor known to the world, and repeated entries of the
    // same uid.
    removeIf(&all, [&](const Fighter& fighter) {
        return !(robotOf(fighter.uid()) || world().has(fighter.uid())) ||
               !fighters.insert(fighter.uid()).second;
    });
    if (all.size() < enough) all.Clear();  // ladder() founds it anew
}

const Arena& ladder() {
    if (world().arena().fighter().empty()) found(world().changeArena());
    return world().arena();
}

// Counts from 0. For a uid that isn't there it gives the number of fighters, one past the last
// place, which fighterOf takes as the sign of a newcomer.
int placeOf(const std::string& uid) {
    const auto& fighters = ladder().fighter();
    return static_cast<int>(
        std::ranges::find(fighters, uid, [](const Fighter& fighter) { return fighter.uid(); }) -
        fighters.begin());
}

Fighter& fighterOf(const std::string& uid) {
    const int place = placeOf(uid);
    Arena& arena = world().changeArena();
    if (place < arena.fighter_size()) return *arena.mutable_fighter(place);
    // Newcomers start at the bottom. Protobuf keeps messages of a list behind pointers, so adding
    // one leaves references to other fighters valid; duel holds two at once.
    Fighter& newcomer = *arena.add_fighter();
    newcomer.set_uid(uid);
    newcomer.set_score(GameDataArena::firstscore);
    return newcomer;
}

Row robotOf(const std::string& uid) {
    constexpr std::size_t longest = 3;  // the uids of lords are longer
    return uid.size() <= longest ? tables().get("ArenaRobot", std::atoi(uid.c_str())) : Row();
}

Army armyOf(const Fighter& fighter) {
    if (const Row robot = robotOf(fighter.uid())) return guardOf(robot);
    // Whoever is neither robot nor neighbour must be a lord in the world, as the result of find is
    // used unchecked.
    if (!homeOfNeighbour(fighter.uid()))
        return armyOf(*world().find(fighter.uid()), fighter.general(), fighter.soilder());
    const Lord lord = lordOf(fighter.uid());
    Army army = armyOfNeighbour(lord.level);
    army.told.mutable_player()->set_uid(fighter.uid());
    army.told.mutable_player()->set_name(lord.name);
    army.told.mutable_player()->set_level(lord.level);
    return army;
}

// `luck` lends the clock and the chance for the fight; it is not looked at as a fighter. The
// result lies in the arena's list, where a later duel may delete it.
Arena::Fight& duel(Player& luck, const std::string& attacker, const Army& army, const std::string& defender,
                   const Army& enemy) {
    Fighter &challenger = fighterOf(attacker), &rival = fighterOf(defender);
    Arena& arena = world().changeArena();
    // Fights are appended, so the oldest come first and the clearing can stop at the first one
    // less than a day old.
    auto& fights = *arena.mutable_fight();
    while (!fights.empty() && fights[0].time() <= luck.now() - day) fights.DeleteSubrange(0, 1);
    // Ids come from a counter and not from the length of the list, which shrinks as old fights go.
    arena.set_last_fight(arena.last_fight() + 1);
    Arena::Fight& fight = *fights.Add();
    fight.set_id(arena.last_fight());
    fight.set_time(luck.now());
    auto& battle = *fight.mutable_battle();
    // Replaces the whole battle, so the details of the arena must be filled in afterwards.
    battle = server::fight(luck, army, enemy);
    battle.mutable_info()->set_type(pb::PB_BattleProfile::Arena);
    battle.mutable_info()->set_srcuid(attacker);
    battle.mutable_info()->set_taruid(defender);
    battle.mutable_info()->set_resid(robotOf(defender).integer("Id"));
    for (auto* side : {battle.mutable_attacker(), battle.mutable_defender()})
        *side->mutable_soilderover() = side->soilder();

    const bool wins = battle.info().attackerwin();
    Fighter &winner = wins ? challenger : rival, &loser = wins ? rival : challenger;
    // Worked out before either score changes. A loser with 5 points loses 5 even if the victory is
    // worth 20, and the winner still gets 20.
    const int worth = worthOf(winner, loser), lost = std::min(worth, loser.score());
    winner.set_score(winner.score() + worth);
    winner.set_win(winner.win() + 1);
    winner.set_streak(winner.streak() + 1);
    loser.set_score(loser.score() - lost);
    loser.set_lose(loser.lose() + 1);
    loser.set_streak(0);
    fight.mutable_attacker()->set_uid(attacker);
    fight.mutable_attacker()->set_score(wins ? worth : -lost);
    fight.mutable_defender()->set_uid(defender);
    fight.mutable_defender()->set_score(wins ? -lost : worth);
    const int from = placeOf(attacker), to = placeOf(defender);
    // Places change only when the challenger wins against someone above him. He takes that place,
    // and the defender drops by one however far the challenger climbed.
    if (wins && to < from) {
        moveUp(arena, from, to);
        fight.mutable_attacker()->set_places(from - to);
        fight.mutable_defender()->set_places(-1);
    }
    return fight;
}

}  // namespace korvalt::server
