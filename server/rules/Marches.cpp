/*
 * Puts armies together, sends them out and brings them home. An attack request passes through
 * `begin`, which checks the limits and lets `muster` take the general and the soldiers; state,
 * `start` and `reach` of the march then tell where it is. When the time from `endOfMarch` has
 * come, `reach` loads the army, lets it arrive or takes it home, where `disband` frees everybody.
 * A general belongs to a march through his `marchid`, with 0 for one at home, and soldiers are
 * either idle or in a slot of a march, so both sides must change together.
 */
#include "server/rules/Marches.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/GameData.h"
#include "base/ItemId.h"
#include "protocol/attack.pb.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Affairs.h"
#include "server/rules/Alliances.h"
#include "server/rules/Arrivals.h"
#include "server/rules/Buffs.h"
#include "server/rules/Gathering.h"
#include "server/rules/Items.h"
#include "server/rules/Leadership.h"
#include "server/rules/Lord.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Resources.h"
#include "server/rules/Technologies.h"
#include "server/rules/WorldMap.h"
#include "server/rules/activities/GatheringContest.h"

namespace korvalt::server {

namespace {

using pb::SseGeneral;
using pb::SseMarch;

// Names the three states that stay in place, so a state that is added later counts as moving
// unless it is listed here. For a moving army `reach` is the arrival.
bool isMoving(const March& march) {
    return march.state() != SseMarch::Defend && march.state() != SseMarch::AttackResourceDig &&
           march.state() != SseMarch::HelpDefend;
}
bool isGoingHome(const March& march) {
    return march.state() == SseMarch::AttackCityBack || march.state() == SseMarch::AttackResourceBack ||
           march.state() == SseMarch::HelpDefendBack || march.state() == SseMarch::AttackWorldBossBack;
}

// An army that is on its way out and one that stays at the same kind of target share a way back.
// The way back decides what `comeHome` does: only AttackResourceBack is reported as gathering.
SseMarch::State wayBack(const March& march) {
    switch (march.state()) {
        case SseMarch::AttackResourceForward:
        case SseMarch::AttackResourceDig:
            return SseMarch::AttackResourceBack;
        case SseMarch::HelpDefendForward:
        case SseMarch::HelpDefend:
            return SseMarch::HelpDefendBack;
        case SseMarch::AttackWorldBossForward:
            return SseMarch::AttackWorldBossBack;
        default:
            return SseMarch::AttackCityBack;
    }
}

// All arms are equally fast.
int secondsTo(const Player& player, const SseGeneral::General& general, int x, int y) {
    // The straight line between the own city and the target, so the way out and the way home take
    // equally long.
    const double tiles = std::hypot(x - player.march().x(), y - player.march().y());
    // The three bonuses are percentages and are added before they divide the time: 100 in total
    // halves it. With 12 seconds per tile, 5 tiles take 60 seconds, or 30 with that bonus.
    const double faster = technologyBonus(player, pb::SseTechnology::March) +
                          buffBonus(player, pb::SseBuff::March) +
                          troopBonus(general.equipment(), TroopHelp::March);
    const double seconds = tables().getAll("Soilder")[0].number("SecondsPerTile") / (1 + faster / 100);
    // A part of a second counts as a whole one, and even a target at distance 0 takes one second.
    return std::max(1, static_cast<int>(std::ceil(tiles * seconds)));
}

void describe(const SseGeneral::General& leader, March& march) {
    march.set_generaltypeid(leader.typeid_());
    march.set_generalnameid(leader.nameid());
    march.set_generallevel(leader.level());
    march.set_generalslevel(leader.slevel());
    *march.mutable_general()->mutable_equipment() = leader.equipment();
}

// The level and the number of marches are checked before `muster` changes the player. The general
// must be mustered before `secondsTo`, because `leaderOf` finds him by the id of the march.
March& begin(Player& player, SseMarch::State state, int x, int y, int general, const Formation& formation) {
    require(player.user().level() >= GameDataWorldMap::unlocklevel, Refusal::Level);
    // The defence of the city is a march too, but it takes no place among those that are out.
    const auto out = std::ranges::count_if(player.march().march(),
                                           [](const March& march) { return march.id() != homeDefence; });
    // The new march isn't counted yet, hence the strict comparison: with two allowed, the third is
    // refused.
    require(out < vipRow(player).integer("MarchNum"), Refusal::Queue);
    March& march = muster(player, newId(player), general, formation);
    march.set_state(state);
    march.set_x(x);
    march.set_y(y);
    march.set_start(player.now());
    march.set_reach(player.now() + secondsTo(player, leaderOf(player, march), x, y));
    march.set_srcx(player.march().x());
    march.set_srcy(player.march().y());
    march.set_srclevel(player.user().level());
    march.set_srcuid(player.uid());
    march.set_srcname(player.user().name());
    return march;
}

void attackCity(Player& player, const pb::SceMarchAttackCity& request) {
    const Land::Tile tile = tileAt(player, request.x(), request.y());
    // The client names the lord it saw on that tile. If the city has moved or somebody else's
    // stands there, the attack is refused instead of hitting the wrong lord.
    require(tile.type() == pb::SseBattleField::CITY && tile.uid() == request.uid(), Refusal::Gone);
    const Player& lord = *world().find(tile.uid());
    require(&lord != &player && !isBeginner(lord), Refusal::Impossible);
    // Kept in a variable because it is needed twice: to demand the horn, and to mark the march
    // once it has an id.
    const bool isForced = secondsOfShield(lord) > 0;
    // While the effect of an earlier horn lasts, neither the player's consent nor another item is
    // needed.
    if (isForced && buffBonus(player, pb::SseBuff::ForceAttack) == 0) {
        require(request.useforceattack(), Refusal::Shield);
        takeItem(player, ItemId::WarHorn);
        useItem(player, ItemId::WarHorn);
    }
    // Whoever attacks loses his own shield.
    remove(player.mutable_buff()->mutable_buff(), pb::SseBuff::AttackImunity);
    const March& march =
        sendArmy(player, SseMarch::AttackCityForward, lord, request.general(), request.soilder());
    // `speedUp` looks for this id to let the army hurry towards a shielded city; `disband` removes
    // it again.
    if (isForced) player.add_forced_march(march.id());
}

void attackResource(Player& player, const pb::SceMarchAttackRes& request) {
    const Land::Tile tile = tileAt(player, request.x(), request.y());
    require(tile.type() == pb::SseBattleField::RESOURCE && tile.uid() != player.uid(), Refusal::Impossible);
    // The tiles of a mine count from 1, row by row in twos. Index 4 gives quarter 3, so the march
    // goes to x - 1, y - 1; index 2 gives x - 1 in the same row. An index of 0 moves nothing.
    const int quarter = std::max(0, tile.respartialindex() - 1);  // a gold mine is known by its first tile
    March& march = begin(player, SseMarch::AttackResourceForward, tile.x() - quarter % 2,
                         tile.y() - quarter / 2, request.general(), request.soilder());
    march.set_targetres(tile.res());
    // Judged when the army leaves: whoever holds the tile at that moment decides whether the march
    // is noted.
    if (areAllies(player.uid(), tile.uid())) player.add_unkind_march(march.id());
    countDeed(player, Deed::Gathering);
}

void attackBoss(Player& player, const pb::SceMarchAttackWorldBoss& request) {
    const Land::Tile tile = tileAt(player, request.x(), request.y());
    require(tile.type() == pb::SseBattleField::WORLDBOSS, Refusal::ActivityOver);
    begin(player, SseMarch::AttackWorldBossForward, tile.x(), tile.y(), request.general(), request.soilder())
        .set_targetres(tile.res());
}

void defend(Player& player, const pb::SceMarchDefend& request) {
    setDefence(player, request.general(), request.soilder());
}

// Uses the same calculation as `begin`, so the time told is the one the march will take if the
// bonuses stay the same. The general needn't be at home for the question.
void tellCostTime(Player& player, const pb::SceMarchCostTime& request, pb::SseMarchCostTime& answer) {
    const auto* general = find(player.general().general(), request.generalid());
    require(general && Land::isInside(request.x(), request.y()), Refusal::Impossible);
    answer.set_costtime(secondsTo(player, *general, request.x(), request.y()));
}

void callHome(Player& player, const pb::SceMarchCallback& request) { callBack(player, request.marchid()); }

void speedUp(Player& player, const pb::SceMarchSpeed& request) {
    // `lord` stays null unless the army is on its way to a city, so other marches skip the
    // question of a shield. The check comes before `hurryMarch`, which takes the gems.
    March* march = find(player.mutable_march()->mutable_march(), request.marchid());
    require(march, Refusal::Impossible);
    // The army would turn back at a shield, and the gems would be wasted.
    const Player* lord = march->state() == SseMarch::AttackCityForward ? world().find(march->uid()) : nullptr;
    const bool isForced = std::ranges::count(player.forced_march(), march->id()) > 0;
    require(!lord || isForced || secondsOfShield(*lord) == 0, Refusal::Shield);
    hurryMarch(player, *march);
}

// When something happens to a march; 0 for armies that stay where they are. For one that gathers, this is two
// seconds after its load is full. Clients notice the full load when they are told of the march after `reach`,
// and their clock may be a second behind.
int endOfMarch(const March& march) {
    // An empty list of resources marks a gathering army that hasn't been loaded yet. Once it has a
    // load, the answer is 0 and nothing more falls due while it stays.
    if (isMoving(march)) return march.reach();
    return march.state() == SseMarch::AttackResourceDig && march.resource().empty() ? march.reach() + 2 : 0;
}

// Expects a copy of the march, since `disband` removes the one in the player's list and the id
// would be gone with it. An army that comes back from a mine with nothing is neither reported nor
// counted.
void comeHome(Player& player, const March& march) {
    for (const auto& load : march.resource()) gain(player, load.type(), load.num());
    if (march.state() == SseMarch::AttackResourceBack && march.resource_size() > 0 &&
        march.resource(0).num() > 0) {
        reportGathering(player, march);
        countGathered(player, march);
    }
    disband(player, march.id());
    // Comes after `disband`, when the general and the soldiers of this army are free again.
    if (homeOfNeighbour(player.uid())) standGuard(player);
}

void reach(Player& player, const March& ended) {
    // The ended march goes back into the list first, because `disband` looks it up there by its
    // id, and an army that goes on needs a place to stay.
    March& march = *player.mutable_march()->add_march();
    march = ended;
    if (march.state() == SseMarch::AttackResourceDig)
        load(player, march);
    else if (isGoingHome(march))
        comeHome(player, March(march));
    else
        arrive(player, march);
}

// Generals learn and change their equipment, which marches must show.
void describeLeaders(Player& player) {
    for (March& march : *player.mutable_march()->mutable_march())
        for (const auto& general : player.general().general())
            if (general.marchid() == march.id()) describe(general, march);
}

// Brings each march to exactly `Army::slots` slots. With six, a march of four gets two empty ones
// and a march of eight loses its last two; the count to delete is 0 when the number is right.
void mend(Player& player) {
    for (March& march : *player.mutable_march()->mutable_march()) {
        while (march.soilder_size() < Army::slots) march.add_soilder();
        march.mutable_soilder()->DeleteSubrange(Army::slots, march.soilder_size() - Army::slots);
    }
}

}  // namespace

void addMarchRules(Rules& rules) {
    rules.mend(mend);
    rules.on(attackCity);
    rules.on(attackResource);
    rules.on(attackBoss);
    rules.on(defend);
    rules.on(tellCostTime);
    rules.on(callHome);
    rules.on(speedUp);
    // The three parts work together: the list to watch, what to do with a march that is due, and
    // when that is.
    rules.finish([](Player& player) { return player.mutable_march()->mutable_march(); }, reach, endOfMarch);
    rules.always(describeLeaders);
}

// Changes nothing, so it can be asked before anything is taken.
SseGeneral::General& requireAtHome(Player& player, int general, const Formation& formation) {
    auto* leader = find(player.mutable_general()->mutable_general(), general);
    require(leader && leader->marchid() == 0 && formation.size() <= Army::slots, Refusal::Impossible);
    // The limit holds for a single slot, not for the whole army.
    const int most = soldiersLedBy(player, *leader);
    // Several slots may hold the same kind, so they are added up before the comparison: 60 and 41
    // of one kind are too many for 100 at home, though each alone would do. Negative numbers are
    // refused first, as they would lower the sum.
    std::map<int, int> needed;
    for (const auto& slot : formation) {
        require(slot.num() >= 0 && slot.num() <= most, Refusal::Impossible);
        if (slot.num() > 0) needed[slot.index()] += slot.num();
    }
    // Slots with 0 soldiers leave no entry, so an army of empty slots is refused like one without
    // slots.
    require(!needed.empty(), Refusal::Impossible);
    for (const auto& [soldier, number] : needed)
        require(number <= count(player.soilder().idle(), soldier), Refusal::Impossible);
    return *leader;
}

SseGeneral::General& leaderOf(Player& player, const March& march) {
    for (auto& general : *player.mutable_general()->mutable_general())
        if (general.marchid() == march.id()) return general;
    static SseGeneral::General nobody;  // needed when somebody has changed the file
    // All callers share this one object, so what an earlier caller wrote into it is wiped. The
    // reference shouldn't be kept beyond the next call.
    nobody.Clear();
    return nobody;
}

March& muster(Player& player, int id, int general, const Formation& formation) {
    auto& leader = requireAtHome(player, general, formation);
    leader.set_marchid(id);
    March& march = *player.mutable_march()->add_march();
    march.set_id(id);
    describe(leader, march);
    // Fills all slots, also those the formation leaves out, and empty ones get index 0. A
    // formation of 30, 0, 30 becomes six slots and takes 60 soldiers from the idle ones.
    for (int i = 0; i < Army::slots; ++i) {
        const int number = i < formation.size() ? formation[i].num() : 0;
        const int soldier = number > 0 ? formation[i].index() : 0;
        if (number > 0) add(player.mutable_soilder()->mutable_idle(), soldier, -number);
        auto& slot = *march.add_soilder();
        slot.set_index(soldier);
        slot.set_num(number);
    }
    return march;
}

March& sendArmy(Player& player, SseMarch::State state, const Player& lord, int general,
                const Formation& formation) {
    March& march = begin(player, state, lord.march().x(), lord.march().y(), general, formation);
    march.set_uid(lord.uid());
    march.set_targetname(lord.user().name());
    march.set_targetlevel(lord.user().level());
    return march;
}

void setDefence(Player& player, int general, const Formation& formation) {
    // The old defenders must be free first, as the same general and soldiers may be posted again.
    // Without a defence this does nothing.
    disband(player, homeDefence);
    muster(player, homeDefence, general, formation).set_state(SseMarch::Defend);
}

// For an army that stands at its target: the whole way lies before it, beginning now. `callBack`
// handles one that is still under way.
void goHome(Player& player, March& march) {
    march.set_state(wayBack(march));
    march.set_start(player.now());
    march.set_reach(player.now() + secondsTo(player, leaderOf(player, march), march.x(), march.y()));
}

void callBack(Player& player, int id) {
    March* march = find(player.mutable_march()->mutable_march(), id);
    require(march && !isGoingHome(*march) && march->state() != SseMarch::AttackTower, Refusal::Impossible);
    // The defenders are at home already, so they have no way to go.
    if (march->state() == SseMarch::Defend) return disband(player, id);
    // An army that is called away early is loaded now, so that it takes along what it has gathered
    // so far.
    if (march->state() == SseMarch::AttackResourceDig && march->resource().empty()) load(player, *march);
    if (!isMoving(*march)) return goHome(player, *march);
    // The army turns where it is. So the march says that it began its way back some time ago.
    const int whole = march->reach() - march->start(), gone = player.now() - march->start();
    march->set_state(wayBack(*march));
    // The way back takes as long as the army has been gone. Called 30 seconds into a way of 120,
    // it is home in 30 seconds, and its start is set 90 seconds into the past, which keeps the
    // whole length at 120.
    march->set_reach(player.now() + gone);
    march->set_start(march->reach() - whole);
}

// The payer is named apart from the march, so it needn't be his own.
void hurryMarch(Player& payer, March& march) {
    require(isMoving(march) && march.state() != SseMarch::AttackTower, Refusal::Impossible);
    // The price follows from the seconds left, so it must be worked out before `reach` changes.
    payGems(payer, GameDataSpeed::gems(march.reach() - payer.now(), GameDataSpeed::marchcost));
    march.set_reach(payer.now());
}

void disband(Player& player, int id) {
    auto* marches = player.mutable_march()->mutable_march();
    const March* march = find(*marches, id);
    if (!march) return;
    // Only the soldiers still in the slots return, so losses must have been taken off the march
    // before.
    for (const auto& soldiers : march->soilder())
        if (soldiers.num() > 0)
            add(player.mutable_soilder()->mutable_idle(), soldiers.index(), soldiers.num());
    // Must come before the removal: `march` points into the list, and its id is needed to find the
    // general.
    leaderOf(player, *march).set_marchid(0);
    remove(marches, id);
    for (auto* marches : {player.mutable_forced_march(), player.mutable_unkind_march()})
        removeIf(marches, [id](int march) { return march == id; });
}

}  // namespace korvalt::server
