// How the player of Habits.h fights. He compares the armies before he sends his own.
#include "app/testing/Habits.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/GiantHunt/SaveHeroModel.h"
#include "game/activity/PumpkinNight/ActHalloweenData.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/PvpData.h"
#include "game/task/TaskManager.h"
#include "state/BattleData.h"
#include "state/GeneralData.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/UserData.h"
#include "state/bloodWarData.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

// HP and attack count as the root of their product, so doubling both doubles the force, but
// doubling one gives only 1.41 times as much. Without a bonus, 100 soldiers with 40 HP and 10
// attack come to 100 * sqrt(400) = 2000.
double forceOf(int soldier, int number) {
    const Row row = DBCManager->get("Soilder", soldier);
    const SoldierBonus bonus = SoilderData->bonus(soldier);
    return number * std::sqrt((row.number("HP") + bonus.hp) * (row.number("Attack") + bonus.attack));
}

// The force of an army by arm, from 1.
using Arms = std::array<double, 5>;
// The arm is the soldier's id divided by 10,000, so 20003 adds to arms[2]. Ids must stay below
// 50,000, where the array ends.
Arms armsOf(const Formation& army) {
    Arms arms{};
    for (int place = 1; place <= Formation::places; ++place)
        arms[army.at(place).soldier / 10'000] += forceOf(army.at(place).soldier, army.at(place).number);
    return arms;
}
// A guard's row holds six kinds of soldiers and their numbers in numbered columns. Unlike the
// player's own soldiers, they get no bonus from SoilderData.
Arms armsOf(const Row& guard) {
    Arms arms{};
    for (const char* place : {"0", "1", "2", "3", "4", "5"}) {
        const Row soldier = DBCManager->get("Soilder", guard.integer(std::string("MonsterType") + place));
        arms[soldier.integer("Id") / 10'000] += guard.integer(std::string("MonsterNum") + place) *
                                                std::sqrt(soldier.number("HP") * soldier.number("Attack"));
    }
    return arms;
}
// How much stronger it is because each arm strikes a quarter harder at the next.
double help(const Arms& own, const Arms& enemy) {
    // It stands under the root below because attack also stands under the root in forceOf().
    constexpr double advantage = 0.25;
    const double enemies = std::accumulate(enemy.begin(), enemy.end(), 0.0);
    double force = 0;
    // The arms form a circle: 1 strikes harder at 2, and 4 at 1. What counts is the enemy's share
    // of that next arm. Against an army that is all of arm 2, arm 1 gets sqrt(1.25) = 1.118; if
    // only half is, sqrt(1.125) = 1.061.
    for (std::size_t arm = 1; arm < own.size(); ++arm)
        force += own[arm] * std::sqrt(1 + advantage * enemy[arm % 4 + 1] / enemies);
    // An average weighted by force, so an army without any advantage gets 1. The lower bound of 1
    // keeps an empty army from dividing by zero; its result is 0.
    return force / std::max(1.0, std::accumulate(own.begin(), own.end(), 0.0));
}

}  // namespace

Formation Habits::muster(int general, const std::map<int, int>& soldiers) {
    Formation army;
    // The general must be one that GeneralData knows, because the result of find() is dereferenced
    // here. He adds his own soldiers to the number that the player may lead.
    army.setLimits(soldiers, UserData->mostSoldiers() + GeneralData->soldiers(*GeneralData->find(general)));
    army.fillWithStrongest();
    return army;
}

// The best army against this guard: of all his soldiers, or of a single arm.
Habits::Plan Habits::planAgainst(const Row& guard, int general) {
    const auto& idle = SoilderData->idle();
    const Arms enemies = armsOf(guard);
    Plan best;
    // Arm 0 means all soldiers together, 1 to 4 one arm alone. A single arm can win over the
    // larger mixed army if it strikes harder at most of the guard.
    for (int arm = 0; arm < static_cast<int>(enemies.size()); ++arm) {
        std::map<int, int> soldiers = idle;
        std::erase_if(soldiers, [=](const auto& kind) { return arm > 0 && kind.first / 10'000 != arm; });
        const Formation army = muster(general, soldiers);
        const Arms own = armsOf(army);
        // 1200 of arm 1 against a guard of 1000 in arm 2 gives 1200 * 1.118 / 1000 = 1.34, as arm
        // 2 has no advantage over arm 1.
        const double odds =
            forceOf(general, army) * help(own, enemies) / (forceOf(guard) * help(enemies, own));
        // For an arm he has no soldiers of, help(enemies, own) divides zero by zero. The odds are
        // then not a number, the comparison fails, and the empty army isn't chosen.
        if (odds > best.odds) best = {army, odds};
    }
    return best;
}

double Habits::forceOf(int general, const Formation& army) {
    double force = 0;
    // The namespace must be named, since the members called forceOf hide the free function.
    for (int place = 1; place <= Formation::places; ++place)
        force += korvalt::forceOf(army.at(place).soldier, army.at(place).number);
    const auto sum = GeneralData->attributes(*GeneralData->find(general));
    return force * (1 + (sum.strength + sum.agility + sum.intelligence + sum.endurance) / 1000);
}

double Habits::forceOf(const Row& guard) {
    const Arms arms = armsOf(guard);
    double attributes = 0;
    for (const char* attribute : {"Str", "Agi", "Int", "Dura"})
        attributes += guard.number(std::string("General") + attribute);
    return std::accumulate(arms.begin(), arms.end(), 0.0) * (1 + attributes / 1000);
}

// Takes the first idle general, as the fights below do, so that the result fits the army they
// would send. Without an idle general it is 0.
double Habits::bestForce() {
    const auto generals = GeneralData->idle();
    if (generals.empty()) return 0;
    const int general = generals.front().id;
    return forceOf(general, muster(general, SoilderData->idle()));
}

// With an empty army nothing is ordered and the result is false. The windows are closed in either
// case, and only after done() has waited for the server.
bool Habits::sends(const char* deed, const WarTarget& target, int general, const Formation& army) {
    const bool isSent = !army.empty() && done(deed, sendArmy(target, general, army));
    DialogManager->closeAll(true);  // he doesn't watch the battle
    return isSent;
}

// Fights the next fight if he can win it, else an earlier one again for its reward.
void Habits::fightTheCampaign() {
    const Table& fights = DBCManager->getAll("FightPoint");
    const auto guardOf = [](const Row& fight) {
        return DBCManager->get("FightPointNPC", fight.integer("Monster"));
    };
    while (true) {
        const auto generals = GeneralData->idle();
        if (generals.empty()) return;
        const int general = generals.front().id;
        constexpr double better = 1.02, safe = 1.5;
        Row fight = fights.find(CampaignData->nextFight());
        // When there is no next fight, the empty plan has odds of 0 and he turns to the earlier
        // ones.
        Plan plan = fight ? planAgainst(guardOf(fight), general) : Plan();
        // At first he wants odds of 1.02 * 0.9 = 0.918. After a defeat he needs 2 percent more
        // than he had then, so he doesn't repeat the same lost fight.
        if (plan.odds < better * lostAt_) {
            plan.army = muster(general, SoilderData->idle());
            const double own = forceOf(general, plan.army);
            // Walks back from the next fight, or from the end of the table, to the nearest one
            // whose guard he outweighs by half. With a force of 3000 he takes on guards up to
            // 2000.
            std::size_t earlier = fight ? fight.index() : fights.size();
            while (earlier > 0 && own < safe * forceOf(guardOf(fights[earlier - 1]))) --earlier;
            if (earlier == 0) return;
            fight = fights[earlier - 1];
        }
        if (UserData->energy() < fight.integer("NeedEnergy")) return;
        // The next fight is noted before the army leaves, because a victory moves it on.
        const int id = fight.integer("Id"), next = CampaignData->nextFight();
        if (!sends("fights", {.kind = WarTarget::Campaign, .fightPoint = id}, general, plan.army)) return;
        // He learns from the result which odds are good enough.
        constexpr double bolder = 0.97;
        // An unmoved next fight means defeat, and its odds become the new mark. A victory lowers
        // the mark, from 0.9 to 0.873. Repeated earlier fights teach him nothing.
        if (id == next) lostAt_ = CampaignData->nextFight() == next ? plan.odds : bolder * lostAt_;
        heal();
    }
}

void Habits::fightInTheArena() {
    constexpr int enough = 2;
    if (UserData->level() < GameDataArena::unlocklevel || ArenaModel::isClosed() || arenaDefeats_ >= enough)
        return;
    PvpData->look();
    settle();
    while (PvpData->challenges() > 0 && PvpData->mayFight() && !PvpData->rivals().empty() &&
           arenaDefeats_ < enough) {
        const auto generals = GeneralData->idle();
        if (generals.empty()) return;
        // The victories are counted before the fight; if their number is the same afterwards, it
        // was a defeat.
        const int wins = PvpData->wins(), general = generals.front().id;
        if (!sends("fights in the arena", {.kind = WarTarget::Arena, .rival = PvpData->rivals().back().uid},
                   general, muster(general, SoilderData->idle())))
            return;
        arenaDefeats_ += PvpData->wins() == wins;
    }
}

void Habits::fightGhosts() {
    using namespace GameDataHalloween;
    if (!ActivityData->isRunning(DBCManager->get("Activity", ActivityId::PumpkinNight))) return;
    ActHalloweenData->load();
    settle();
    while (ActHalloweenData->state().ghostcnt() < freefights && !GeneralData->idle().empty()) {
        const int fight = firstfreefight + ActHalloweenData->state().ghostcnt();
        const int general = GeneralData->idle().front().id;
        const Plan plan = planAgainst(DBCManager->get("ActivityNPC", fight), general);
        if (plan.odds < 1 ||
            !sends("fights ghosts", {.kind = WarTarget::Halloween, .fightPoint = fight}, general, plan.army))
            break;
        // The count of ghosts gives both the end of the loop and the number of the next fight, so
        // it has to be fresh before the next round.
        ActHalloweenData->load();
        settle();
    }
    // This comes after the fights even if he broke them off.
    for (const Recipe& recipe : recipes)
        if (StorageData->count(recipe.item) >= recipe.number)
            done("carves pumpkins", StorageData->make(recipe.item));
}

// Once an evening.
void Habits::attackTheGiant() {
    if (!GiantHunt::isActivity() || giantDay_ == day_ || UserData->level() < GameDataWorldMap::unlocklevel ||
        !hasPlace(Queue::March) || GeneralData->idle().empty())
        return;
    std::optional<Tile> place;
    // He must listen before he asks, or the answer could be missed. A result other than 0 leaves
    // the place empty.
    const auto listening = Transport->on([&](const pb::SseWorldBossLocate& found) {
        if (found.result() == 0) place = Tile{found.x(), found.y()};
    });
    GiantHunt::locate();
    settle();
    // The refusal is taken off the list again, as it's no disagreement. The day isn't marked yet,
    // so a later visit may ask again.
    if (!place) return refusals.pop_back();  // somebody has slain him
    // Marked before the army is sent, so a failed attempt isn't repeated that day.
    giantDay_ = day_;
    const int general = GeneralData->idle().front().id;
    sends("attacks the giant", {.place = {.tile = *place, .isBoss = true}}, general,
          muster(general, SoilderData->idle()));
}

void Habits::climbTheTower() {
    if (UserData->level() < GameDataTower::unlocklevel) return;
    // A finished run is left first, since a new one can only begin from the state Init.
    if (bloodWarData->isOver()) done("leaves the tower", bloodWarData->leave());
    const auto generals = GeneralData->idle();
    if (bloodWarData->run().status() != BloodWarModel::Run::Init || !bloodWarData->isFree() ||
        generals.empty())
        return;
    const int general = generals.front().id;
    sends("climbs the tower", {.kind = WarTarget::Tower}, general, muster(general, SoilderData->idle()));
}

void Habits::callArmiesHome() {
    // The ids are gathered first, because calling an army back may change the marches while they
    // are being walked through.
    std::vector<int> waiting;
    for (const auto& [id, march] : BattleData->marches())
        if (march.state() == pb::SseMarch::AttackResourceDig) waiting.push_back(id);
    for (const int id : waiting) done("calls an army home", BattleData->callBack(id));
}

// Sends armies to the best resource points near home that they can take. What the city lacks comes first.
void Habits::sendArmiesOut() {
    if (UserData->level() < GameDataWorldMap::unlocklevel) return;
    constexpr int columns = 12, rows = 12;
    const Tile home{Config->mx, Config->my};
    WorldData->look(TileArea{home.x, home.y, home.x, home.y}.grownBy(columns, rows));
    settle();
    auto lacking = shortOf();
    // If the gold doesn't suffice for research, gold alone counts as lacking.
    if (held(Resource::Gold) < goldOfResearch()) lacking = {Resource::Gold};
    // Holds each place he has chosen, even if the sending fails. So no place comes up twice, and
    // the loop comes to an end.
    std::set<Tile> taken;
    while (hasPlace(Queue::March)) {
        const auto generals = GeneralData->idle();
        if (generals.empty()) return;
        const int general = generals.front().id;
        const Formation army = muster(general, SoilderData->idle());
        if (army.empty()) return;
        const double own = forceOf(general, army);
        // Tuples compare from the left: a lacking resource at level 2 beats another at level 6.
        // Level 0 remains if nothing was found.
        std::tuple<bool, int, Tile, int> best{};  // lacking, level, where, and its row
        for (int x = home.x - columns; x <= home.x + columns; ++x)
            for (int y = home.y - rows; y <= home.y + rows; ++y) {
                const LandObject* object = WorldData->at({x, y});
                if (!object || object->type() != pb::SseBattleField::RESOURCE || !object->uid().empty())
                    continue;
                const Row point = DBCManager->get("Resource", object->res());
                const Tile place = placeOf(*object);
                // He wants a margin of 30 percent: a guard of 1000 needs a force of 1300.
                if (taken.contains(place) || own < 1.3 * forceOf(point)) continue;
                const auto resource = static_cast<Resource>(point.integer("Type"));
                best = std::max(best, {std::ranges::count(lacking, resource) > 0, point.integer("Level"),
                                       place, object->res()});
            }
        const auto& [isLacking, level, place, res] = best;
        if (level == 0) return;
        taken.insert(place);
        sends("gathers", {.place = {.tile = place, .res = res}}, general, army);
    }
}

}  // namespace korvalt
