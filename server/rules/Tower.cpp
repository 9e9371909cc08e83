/*
 * Runs the endless tower, where an army climbs floor after floor until it is beaten or reaches the
 * top. begin musters the army and starts the first climb. From then on climbOn drives the run,
 * with beginFight at the end of a climb and endFight at the end of a battle, which books the
 * losses and prizes and starts the next climb or finishes the run. The state is spread over the
 * player's tower, the march and the kept battles, and mend brings these back into line when they
 * disagree. The rest sells further runs, tells clients about past fights and ranks the lords of a
 * region.
 */
#include "server/rules/Tower.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/GameData.h"
#include "protocol/tower.pb.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Affairs.h"
#include "server/rules/Equipment.h"
#include "server/rules/Leadership.h"
#include "server/rules/Lord.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Rankings.h"

namespace korvalt::server {

namespace {

using pb::SseMarch;
using pb::SseTower;

constexpr int mostBattles = 4;  // to be watched: the one under way, and the three before it
constexpr int buffChance = 40;  // percent
constexpr int shareOfLesson = 3;
constexpr int shareOfBeaten = 4;  // one in so many is wounded
constexpr int mostRanked = 10;

int heightOfTower() { return static_cast<int>(tables().getAll("EndlessTower").size()); }

// The count belongs to the date beside it. On another day it reads as 0, so nothing has to reset
// it at midnight.
int runsToday(const Player& player) {
    return player.tower().date() == dateOf(player) ? player.tower().attacknum() : 0;
}

// Begins the next step of the run. `seconds` is the column with its length.
void beginStep(Player& player, March& march, SseTower::Status status, const char* seconds) {
    SseTower& tower = *player.mutable_tower();
    tower.set_status(status);
    tower.set_starttime(player.now());
    march.set_start(player.now());
    // The length is read from the row of the current floor, so that floor must be set before a
    // step begins. Tower and march get the same start.
    march.set_reach(player.now() + tables().get("EndlessTower", tower.currentlevel()).integer(seconds));
}

// The army may find a buff on the way to a floor. A small one is more likely than a great one.
void findBuff(Player& player) {
    const int best = static_cast<int>(tables().getAll("TowerBuff").size());
    if (roll(player, 100) >= buffChance) return;
    auto& buff = *player.mutable_tower()->add_buff();
    buff.set_level(player.tower().currentlevel());
    // The smaller of two rolls favours low ids. With 4 buffs, the chances from the first to the
    // last are 7, 5, 3 and 1 in 16.
    buff.set_buffid(1 + std::min(roll(player, best), roll(player, best)));
}

int buffOfFloor(const SseTower& tower) {
    // A buff counts only on the floor it was found for. 0 means that there is none.
    for (const auto& buff : tower.buff())
        if (buff.level() == tower.currentlevel()) return buff.buffid();
    return 0;
}

// The prize of a floor is at most one piece of equipment.
void drawPrize(Player& player, const Row& floor, pb::PB_BattleProfile& battle) {
    int chance = roll(player, 1000), quality = 0;
    for (const char* weight : {"GreenWeight", "BlueWeight", "PuepleWeight", "OrangeWeight"}) {
        ++quality;
        // Each weight takes its share of the thousand. With weights of 300 and 100, a roll of 350
        // falls to 50 and then to -50, which is quality 2. A roll that outlasts all four weights
        // brings no prize.
        if ((chance -= floor.integer(weight)) >= 0) continue;
        auto& prize = *battle.add_reward();
        prize.set_type(pb::PB_Item::Equipment);
        prize.set_index(anyEquipment(player, quality));
        prize.set_num(1);
        return;
    }
}

// Each run ends with a defeat, so most of the beaten get away.
void letBeatenEscape(pb::PB_BattleProfile::Force& army) {
    for (int i = 0; i < army.soilderover_size(); ++i) {
        const int all = army.soilder(i).num(), fallen = all - army.soilderover(i).num();
        // Rounds the wounded up: of 10 fallen 3 remain wounded, and a single one stays wounded,
        // while a group without losses is unchanged.
        army.mutable_soilderover(i)->set_num(all - (fallen + shareOfBeaten - 1) / shareOfBeaten);
    }
}

// The outcome is known as soon as the fight begins, since it can be watched.
void beginFight(Player& player, March& march) {
    const int tier = player.tower().currentlevel();
    const Row floor = tables().get("EndlessTower", tier);
    // A copy, so what the lesson does to this general doesn't reach the player's own before the
    // battle is over. takePrizes teaches him then.
    pb::SseGeneral::General leader = leaderOf(player, march);
    Army army = armyOf(player, leader, march.soilder());
    // Buffs with odd ids help the attack, those with even ids the life of the soldiers.
    const int buff = buffOfFloor(player.tower());
    // The effect is in thousandths: 150 makes the attack or the life 1.15 times as great.
    const double more = tables().get("TowerBuff", buff).number("BuffEffect") / 1000;
    for (auto& soldier : army.soldiers) (buff % 2 == 1 ? soldier.attack : soldier.life) *= 1 + more;

    pb::PB_BattleProfile battle = fight(player, army, guardOf(floor));
    battle.mutable_info()->set_type(pb::PB_BattleProfile::Scene);
    battle.mutable_info()->set_srcuid(player.uid());
    if (battle.info().attackerwin()) {
        teachAttacker(player, leader, lessonOf(floor.integer("BossLevel")) / shareOfLesson, battle);
        drawPrize(player, floor, battle);
    } else {
        letBeatenEscape(*battle.mutable_attacker());
    }
    auto& battles = *player.mutable_tower_battle();
    // Drops the oldest before adding, so there are never more than four. The fight under way is
    // always the last, and endFight relies on that.
    if (battles.size() == mostBattles) battles.DeleteSubrange(0, 1);
    auto& fought = *battles.Add();
    fought.set_floor(tier);
    *fought.mutable_battle() = battle;
    beginStep(player, march, SseTower::Battle, "FightTime");
}

void takePrizes(Player& player, const March& march, const pb::PB_BattleProfile& battle,
                pb::PB_TowerHistory& record) {
    SseTower& tower = *player.mutable_tower();
    const int exp = battle.addedexp().attackeraddedexp();
    // Here the player's own general learns, with the experience that was fixed when the fight
    // began.
    learn(leaderOf(player, march), exp);
    record.set_exp(exp);
    tower.set_currentrewardgeneralexp(exp);
    tower.set_rewardgeneralexp(tower.rewardgeneralexp() + exp);
    for (const auto& prize : battle.reward()) {
        // A piece that the player may not get is lost: it is neither given nor listed among the
        // rewards or in the record.
        if (!mayGetEquipment(player)) break;
        giveEquipment(player, prize.index());
        record.add_equipment(prize.index());
        *tower.add_currentreward() = prize;
        *tower.add_reward() = prize;
    }
}

// All who have fallen can be healed.
void takeLosses(Player& player, March& march, const pb::PB_BattleProfile& battle,
                pb::PB_TowerHistory& record) {
    for (int i = 0; i < march.soilder_size(); ++i) {
        auto& soldiers = *march.mutable_soilder(i);
        // The groups of the march and of the battle are matched by their position alone, so the
        // march must keep its groups in order between the beginning and the end of a fight.
        const int fallen = soldiers.num() - battle.attacker().soilderover(i).num();
        if (fallen > 0) {
            add(record.mutable_soilderlost(), soldiers.index(), fallen);
            add(player.mutable_soilder()->mutable_hurt(), soldiers.index(), fallen);
        }
        soldiers.set_num(soldiers.num() - fallen);
        // An emptied group stays in its place with index 0. Removing it would shift the groups
        // behind it away from their counterparts in the battle.
        if (soldiers.num() == 0) soldiers.set_index(0);
    }
}

void endFight(Player& player, March& march) {
    SseTower& tower = *player.mutable_tower();
    // The last battle kept is the one that beginFight has just put there. The list must not be
    // empty here, which mend sees to.
    const pb::PB_BattleProfile& battle = player.tower_battle().rbegin()->battle();
    const bool wins = battle.info().attackerwin();
    auto& records = *player.mutable_tower_record();
    pb::PB_TowerHistory& record = *records.Add();
    record.set_win(wins);
    record.set_level(tower.currentlevel());
    record.set_buff(buffOfFloor(tower));
    record.set_exp(0);
    takeLosses(player, march, battle, record);
    // The rewards of the floor before are cleared first, so a defeat shows none and a victory only
    // its own.
    tower.clear_currentreward();
    tower.set_currentrewardgeneralexp(0);
    if (wins) {
        tower.set_toplevel(std::max(tower.toplevel(), tower.currentlevel()));
        takePrizes(player, march, battle, record);
        countDeed(player, Deed::TowerFloor);
    }
    // The top floor ends the run like a defeat, only with its prize. The status must leave Battle
    // here, or the player could neither begin nor leave.
    if (!wins || tower.currentlevel() == heightOfTower()) {
        tower.set_status(SseTower::Finish);
        tower.set_starttime(player.now());
        // The march is given up with this call, so nothing may use it afterwards.
        return disband(player, march.id());
    }
    // The floor goes up before the buff is sought and the climb begins, because both read it. The
    // record above has already taken the old floor.
    tower.set_currentlevel(tower.currentlevel() + 1);
    findBuff(player);
    beginStep(player, march, SseTower::Climb, "RunTime");
}

// Leaves the top floor, the count of the day and a bought run alone. The records and battles stay
// as well, so they can still be read after leaving. Only a new run clears them.
void forgetRun(Player& player) {
    SseTower& tower = *player.mutable_tower();
    tower.clear_buff();
    tower.clear_reward();
    tower.set_rewardgeneralexp(0);
    tower.clear_soilder();
    tower.clear_general();
    tower.set_currentlevel(0);
    tower.clear_currentreward();
    tower.set_currentrewardgeneralexp(0);
}

void describeArmy(Player& player, const March& march) {
    SseTower& tower = *player.mutable_tower();
    // Adds to the list without clearing it, so forgetRun must have come before.
    for (const auto& soldiers : march.soilder()) {
        auto& told = *tower.add_soilder();
        told.set_index(soldiers.index());
        told.set_num(soldiers.num());
    }
    nameLeader(march, *tower.mutable_general());
}

bool isRunning(const SseTower& tower) {
    return tower.status() == SseTower::Climb || tower.status() == SseTower::Battle;
}

void begin(Player& player, const pb::SceMarchAttackTower& request) {
    require(player.user().level() >= GameDataTower::unlocklevel, Refusal::Level);
    SseTower& tower = *player.mutable_tower();
    const int runs = runsToday(player), most = static_cast<int>(tables().getAll("TowerReset").size());
    // The first run of a day is free, and each further one needs a run bought by buyRun. The
    // number of rows in TowerReset is the most for one day.
    require(!isRunning(tower) && runs < most && (runs == 0 || tower.reset()), Refusal::Impossible);
    // The first run doesn't use up a bought one, so one left from an earlier day still serves for
    // the second run.
    if (runs > 0) tower.set_reset(false);
    tower.set_date(dateOf(player));
    tower.set_attacknum(runs + 1);
    forgetRun(player);
    player.clear_tower_record();
    player.clear_tower_battle();

    March& march = muster(player, newId(player), request.general(), request.soilder());
    march.set_state(SseMarch::AttackTower);
    // The march stays where the player is. Its times measure the climb and the fights, not a way
    // across the map.
    march.set_x(player.march().x());
    march.set_y(player.march().y());
    describeArmy(player, march);
    // forgetRun has set the floor to 0, and both calls below need the real one.
    tower.set_currentlevel(1);
    findBuff(player);
    beginStep(player, march, SseTower::Climb, "RunTime");
}

void buyRun(Player& player, const pb::SceTowerReset&) {
    SseTower& tower = *player.mutable_tower();
    const int runs = runsToday(player), most = static_cast<int>(tables().getAll("TowerReset").size());
    // Only one run can be bought in advance, and only after the free one is used. With 3 rows,
    // that is possible after the first and the second run, at the prices of rows 1 and 2.
    require(!isRunning(tower) && !tower.reset() && runs > 0 && runs < most, Refusal::Impossible);
    // A value of 1 allows buying after the first run of the day, but not after the second.
    require(runs <= vipRow(player).integer("ResetTower"), Refusal::Vip);
    payGems(player, tables().get("TowerReset", runs).integer("ResetPrice"));
    tower.set_reset(true);
}

// A client asks again if the first answer got lost, so a second time is no mistake.
void leave(Player& player, const pb::SceTowerClean&) {
    require(!isRunning(player.tower()), Refusal::Impossible);
    forgetRun(player);
    player.mutable_tower()->set_status(SseTower::Init);
}

void tellRecords(Player& player, const pb::SceTowerHistoryLoad&, pb::SseTowerHistory& answer) {
    const auto& records = player.tower_record();
    // Walks backwards, so the newest floor comes first.
    for (auto record = records.rbegin(); record != records.rend(); ++record) *answer.add_history() = *record;
}

void tellBattle(Player& player, const pb::SceTowerBattleLoad& request, pb::SseTowerBattle& answer) {
    // Level 0 tells the client that this battle is not kept, either because it was never fought or
    // because later ones have pushed it out.
    answer.set_level(0);
    for (const auto& fought : player.tower_battle()) {
        if (fought.floor() != request.level()) continue;
        answer.set_level(fought.floor());
        *answer.mutable_battle() = fought.battle();
    }
}

// There must be an army if a run is under way, and a record of the battle if there is a fight.
void mend(Player& player) {
    SseTower& tower = *player.mutable_tower();
    const auto& marches = player.march().march();
    const auto army = std::ranges::find(marches, SseMarch::AttackTower, &March::state);
    // Without its battle a fight can't be ended, as endFight would read from an empty list.
    const bool isLost = tower.status() == SseTower::Battle && player.tower_battle().empty();
    if (army != marches.end() && (!isRunning(tower) || isLost)) disband(player, army->id());
    // Counts again instead of using the iterator, since the army may just have been disbanded. A
    // run without an army is then finished, or it would block the next one for good.
    const bool climbs = std::ranges::count(marches, SseMarch::AttackTower, &March::state) > 0;
    if (isRunning(tower) && !climbs) tower.set_status(SseTower::Finish);
}

struct Climber {
    std::string uid, name;
    int floors;
};

std::vector<Climber> climbersOf(int region) {
    std::vector<Climber> climbers;
    for (const std::string& uid : lordsOf(region)) {
        // A lord with a home on the map is read from the tile of his city. One without is taken
        // from the known players, and if he isn't there either, he is left out.
        if (const auto home = homeOfNeighbour(uid)) {
            const Land::Tile city = world().land(home->region).at(home->x, home->y);
            climbers.push_back({uid, city.name(), floorsOfNeighbour(city)});
        } else if (const Player* lord = world().known(uid)) {
            climbers.push_back({uid, lord->user().name(), lord->tower().toplevel()});
        }
    }
    std::erase_if(climbers, [](const Climber& climber) { return climber.floors == 0; });
    // Lords with equally many floors keep the order in which the region lists them, so ties don't
    // change places between two requests.
    std::ranges::stable_sort(climbers, std::ranges::greater(), &Climber::floors);
    return climbers;
}

void tellRanking(Player& player, const pb::SceTowerRankLoad&, pb::SseTowerRank& answer) {
    answer.set_selfrank(0);
    int place = 0;
    for (const Climber& climber : climbersOf(player.region())) {
        // The player's own rank counts from 1, since 0 means that he has none, while the places in
        // the list count from 0. The loop goes on past the tenth place to find him further down.
        if (climber.uid == player.uid()) answer.set_selfrank(place + 1);
        if (place < mostRanked) {
            auto& item = *answer.add_rankitem();
            item.set_rank(place);
            item.set_name(climber.name);
            item.set_level(climber.floors);
        }
        ++place;
    }
}

}  // namespace

void addTowerRules(Rules& rules) {
    rules.begin([](Player&, SseTower& tower) { tower.set_status(SseTower::Init); });
    rules.mend(mend);
    rules.on(begin);
    rules.on(buyRun);
    rules.on(leave);
    rules.on(tellRecords);
    rules.on(tellBattle);
    rules.on(tellRanking);
}

void climbOn(Player& player, March& march) {
    // The status tells which step has just ended. Anything but a climb is taken for a battle, so
    // this must not be called for a run that is over.
    if (player.tower().status() == SseTower::Climb)
        beginFight(player, march);
    else
        endFight(player, march);
}

}  // namespace korvalt::server
