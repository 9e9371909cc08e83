/*
 * Lets a giant appear in each region during the hours of the activity, and ranks all who strike
 * him. The giant belongs to the world and not to a player: each region has one entry, which stays
 * after his death or departure so that the ranking and the rewards can still be read, until the
 * next one replaces it. followEvening drives this as time passes: it carries out the planned blows
 * of neighbours and calls the next giant. Players strike through strikeBoss, which books the
 * finale that leads to rewardHunter.
 */
#include "server/rules/activities/GiantHunt.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/Dates.h"
#include "base/GameData.h"
#include "base/Reward.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Items.h"
#include "server/rules/Mail.h"
#include "server/rules/Neighbours.h"
#include "server/rules/WorldMap.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Finale.h"

namespace korvalt::server {

namespace {

using Attacker = Boss::Attacker;
using Rank = pb::SseWorldBossRankList::Rank;

// The latest giant of a region, who may have gone already.
const Boss* latestOf(int region) {
    const auto& bosses = world().events().boss();
    const auto boss = std::ranges::find(bosses, region, &Boss::region);
    return boss == bosses.end() ? nullptr : &*boss;
}
// Only a giant who can still be fought: he has life left and his time isn't over. Use latestOf
// where the ranking of a finished hunt is wanted.
const Boss* bossOf(int region) {
    const Boss* boss = latestOf(region);
    return boss && boss->hp() > 0 && world().now() < boss->end() ? boss : nullptr;
}
// A region without an entry gets a new one that is empty and doesn't name its region yet. Only
// come, which fills in the whole giant, can do with that; the others need a giant to be there.
Boss& changeBoss(int region) {
    auto& bosses = *world().changeEvents().mutable_boss();
    const auto boss = std::ranges::find(bosses, region, &Boss::region);
    return boss == bosses.end() ? *bosses.Add() : *boss;
}

// Takes life from the giant, and ranks the attackers by their points. Among equals, the one who reached them
// first is ahead. Returns the points of this blow.
int strike(Boss& boss, const std::string& uid, int damage) {
    const Row row = tables().get("WorldBoss", boss.id());
    // A blow can't take more than is left, so life ends at exactly 0 and the excess earns no
    // points.
    const int hurt = std::min(damage, boss.hp());
    boss.set_hp(boss.hp() - hurt);
    // Points for the blow itself, for the damage, and for the last blow. If the row has 10, 100
    // and 500, a blow of 2,550 against 2,000 of life gives 10 + 20 + 500 = 530.
    const int points = row.integer("StarPoint0") + hurt / row.integer("StarPoint1") +
                       (boss.hp() == 0 ? row.integer("StarPoint2") : 0);
    auto& attackers = *boss.mutable_attacker();
    // For a new attacker the place is the old size of the list, which is just where Add puts him.
    auto place = static_cast<int>(std::ranges::find(attackers, uid, &Attacker::uid) - attackers.begin());
    if (place == attackers.size()) attackers.Add()->set_uid(uid);
    const int score = attackers[place].score() + points;
    attackers[place].set_score(score);
    // The list was in order before, so it is enough to move this one attacker up. With 50, 40 and
    // 40, ten points for the last bring him to 50: he passes the other 40 and stops behind the
    // first.
    for (; place > 0 && attackers[place - 1].score() < score; --place)
        attackers.SwapElements(place, place - 1);
    return points;
}

// Plans the blows of neighbours, who together take half of the giant's life. The players have to do the rest.
void planBlows(Player& luck, Boss& boss) {
    constexpr std::size_t hunters = 12;
    const int strongest = tables().get("WorldBoss", boss.id()).integer("BossLevel");
    std::vector<Land::Tile> neighbours;
    // The search serves to collect cities. The function says yes only at the twelfth one that
    // fits, so nearer cities are taken first, and there may be fewer.
    nearestNeighbour(luck, [&](const Land::Tile& city) {
        if (city.level() >= GameDataWorldMap::unlocklevel && city.level() <= strongest)
            neighbours.push_back(city);
        return neighbours.size() == hunters;
    });
    std::vector<Boss::Blow> blows;
    // The last blow may go beyond the half. With a life of 1,000 and blows of 200, what is left
    // goes from 500 to 300, 100 and -100, so three blows of 600 in all are planned. A city can be
    // picked more than once.
    for (int left = boss.hp() / 2; left > 0 && !neighbours.empty(); left -= blows.back().damage()) {
        const Land::Tile& city = pick(luck, neighbours);
        Boss::Blow& blow = blows.emplace_back();
        blow.set_uid(city.uid());
        blow.set_time(luck.now() + roll(luck, boss.end() - luck.now()));
        // At least 1, since the loop ends only if each blow takes something.
        blow.set_damage(std::max(1, static_cast<int>(strengthOf(armyOfNeighbour(city.level())))));
    }
    // followEvening looks only at the first blow of the list, so they must be in the order of
    // their times.
    std::ranges::sort(blows, {}, &Boss::Blow::time);
    boss.mutable_blow()->Assign(blows.begin(), blows.end());
}

// Sends a giant to the middle of the players' cities. His strength depends on the highest level among them.
void come(Player& luck, int end) {
    constexpr int reach = 30, levelsOfRow = 20;
    int x = 0, y = 0, lords = 0, level = 1;
    for (const auto& [uid, lord] : world().players()) {
        // Neighbours are among the world's players too, but neither their places nor their levels
        // shall count.
        if (lord.region() != luck.region() || homeOfNeighbour(uid)) continue;
        x += lord.march().x();
        y += lord.march().y();
        level = std::max(level, lord.user().level());
        ++lords;
    }
    // Without a lord there is no middle, and near would divide by 0.
    if (lords == 0) return;
    // Takes the sum of a coordinate and gives a random value around its mean. Three lords with a
    // sum of 900 have their middle at 300, so the result lies between 270 and 330, and within the
    // map.
    const auto near = [&](int middle) {
        return std::clamp(middle / lords - reach + roll(luck, 2 * reach + 1), 0, Land::size - 1);
    };
    // The test for the edge comes first, because the tile at y + 1 may lie outside the map.
    const auto isFree = [&](int x, int y) {
        return Land::isInside(x, y) && tileAt(luck, x, y).type() == pb::SseBattleField::SPACE;
    };
    Boss boss;
    boss.set_region(luck.region());
    boss.set_end(end);
    // The tile above must be free too, since a city's name hangs below it.
    do {
        boss.set_x(near(x));
        boss.set_y(near(y));
    } while (!isFree(boss.x(), boss.y()) || !isFree(boss.x(), boss.y() + 1));
    const int rows = static_cast<int>(tables().getAll("WorldBoss").size());
    // Twenty levels share a row: 1 to 20 give the first, 21 gives (21 + 19) / 20 = 2. Higher
    // levels than the table provides for get the last row, so the ids must run from 1 without
    // gaps.
    boss.set_id(std::min(rows, (level + levelsOfRow - 1) / levelsOfRow));
    boss.set_hp(tables().get("WorldBoss", boss.id()).integer("Hp"));
    // The blows depend on the giant's id, life and end, so those have to be set before.
    planBlows(luck, boss);
    // Replaces the former giant as a whole, and with him his attackers and their points.
    changeBoss(luck.region()) = boss;
}

// The place of an attacker, from 0. One who hasn't attacked stands behind everybody.
int placeOf(const Boss& boss, const std::string& uid) {
    return static_cast<int>(std::ranges::find(boss.attacker(), uid, &Attacker::uid) -
                            boss.attacker().begin());
}

// Without a giant, or for one who hasn't struck him, only the names are filled in. Rank and score
// then read as 0.
Rank rankOf(const Boss* boss, const std::string& uid) {
    Rank rank;
    rank.set_name(lordOf(uid).name);
    if (const Alliance* alliance = allianceOf(uid)) rank.set_unionname(alliance->name());
    const int place = boss ? placeOf(*boss, uid) : 0;
    if (!boss || place == boss->attacker_size()) return rank;
    rank.set_rank(place + 1);
    rank.set_score(boss->attacker(place).score());
    return rank;
}

// The best, and then the player himself.
pb::SseWorldBossRankList rankingFor(const Player& player) {
    constexpr int most = 3;
    const Boss* boss = latestOf(player.region());
    pb::SseWorldBossRankList ranking;
    // Up to three of the best, and after them the player's own entry, even if he is one of the
    // three. With two attackers the list thus has three entries.
    for (int place = 0; boss && place < std::min(most, boss->attacker_size()); ++place)
        *ranking.add_ranklist() = rankOf(boss, boss->attacker(place).uid());
    *ranking.add_ranklist() = rankOf(boss, player.uid());
    return ranking;
}

// Sends the ranking to all players of the region, since some may have it open.
void tellRanking(int region) {
    // Each player gets a list of his own, since its last entry differs.
    for (const auto& [uid, lord] : world().players())
        if (lord.region() == region && !homeOfNeighbour(uid)) world().tell(uid, rankingFor(lord));
}

// Runs for one player but changes the giant of the whole region, so whoever comes first after a
// blow is due carries it out for all.
void followEvening(Player& player) {
    const Boss* boss = latestOf(player.region());
    const auto isStruck = [&] {
        return boss && boss->hp() > 0 && !boss->blow().empty() && boss->blow(0).time() <= player.now();
    };
    const bool hasNews = isStruck();
    // Several blows may have become due since the last call. They are carried out in order until
    // one lies in the future or the giant falls, and blows that are left then have no effect.
    while (isStruck()) {
        Boss& struck = changeBoss(player.region());
        strike(struck, struck.blow(0).uid(), struck.blow(0).damage());
        struck.mutable_blow()->DeleteSubrange(0, 1);
        boss = &struck;
    }
    // Once after all the blows, so that catching up doesn't send a ranking for each of them.
    if (hasNews) tellRanking(player.region());
    // A beaten giant keeps his entry until his end, which prevents a second one on the same
    // evening.
    if ((boss && player.now() < boss->end()) || !isRunning(player, ActivityId::GiantHunt)) return;
    const auto hours = activityHours(tables().get("Activity", ActivityId::GiantHunt));
    const int minute = minuteOfDay(player.now());
    // The end in seconds, on a full minute. At 20:15:30 with hours until 22:00, 1320 - 1215 = 105
    // minutes are added to the current minute, and the 30 seconds fall away in the division.
    if (hours->has(minute)) come(player, (player.now() / 60 + static_cast<int>(hours->end) - minute) * 60);
}

void tellBoss(Player& player, const pb::SceWorldBossLoad& request, pb::SseWorldBossLoad& answer) {
    const Boss* boss = bossAt(player.region(), request.x(), request.y());
    require(boss, Refusal::ActivityOver);
    const Rank own = rankOf(boss, player.uid());
    answer.set_id(boss->id());
    answer.set_hp(boss->hp());
    answer.set_rank(own.rank());
    answer.set_score(own.score());
}

void locate(Player& player, const pb::SceWorldBossLocate&, pb::SseWorldBossLocate& answer) {
    const Boss* boss = bossOf(player.region());
    require(boss, Refusal::ActivityOver);
    answer.set_x(boss->x());
    answer.set_y(boss->y());
}

// Still answers when the giant is gone, unlike the two requests above.
void rank(Player& player, const pb::SceWorldBossRankLoad&, pb::SseWorldBossRankList& answer) {
    answer = rankingFor(player);
}

void leaveOutMissing() {
    auto& bosses = *world().changeEvents().mutable_boss();
    // A giant whose row has left the table must go, since strike reads his points from that row.
    removeIf(&bosses, [](const Boss& boss) { return !tables().get("WorldBoss", boss.id()); });
    // Attackers and planned blows refer to lords by uid, and rankings look up their names. Entries
    // of lords who are no longer in the world are therefore dropped.
    const auto isGone = [](const auto& entry) { return !world().has(entry.uid()); };
    for (Boss& boss : bosses) {
        removeIf(boss.mutable_attacker(), isGone);
        removeIf(boss.mutable_blow(), isGone);
    }
}

}  // namespace

// The stone giant. Each evening one comes to a free tile of the map, and all lords of the region attack him
// until his hours end or he is beaten. Neighbours do so too.
const Feature feature([](Rules& rules) {
    rules.on(tellBoss);
    rules.on(locate);
    rules.on(rank);
    rules.mend(leaveOutMissing);
    rules.always(followEvening);
});

const Boss* bossAt(int region, int x, int y) {
    const Boss* boss = bossOf(region);
    return boss && boss->x() == x && boss->y() == y ? boss : nullptr;
}

// Builds the army that stands for the giant in a battle. It is measured by the attacker's own, so
// the fight is about equally hard for weak and strong lords, and the giant's remaining life plays
// no part.
Army stonesOf(const Boss& boss, const Army& army) {
    constexpr int machines = 40'000;
    constexpr double strength = 0.65;  // of the army's
    const int level = tables().get("WorldBoss", boss.id()).integer("BossLevel");
    Army stones;
    auto& giant = *stones.told.mutable_general();
    giant.set_level(level);
    giant.set_strengh(10 * level);
    giant.set_agility(level);
    giant.set_intelligence(level);
    giant.set_durable(10 * level);
    // The giant's id is added to the base number: giant 2 fights with soldiers of kind 40,002.
    const int kind = machines + boss.id();
    const Row row = tables().get("Soilder", kind);
    stones.soldiers.fill({row.number("HP"), row.number("Attack")});
    // One soldier in each slot for now, only to measure how strong such an army is. The real
    // number follows from that.
    for (int i = 0; i < Army::slots; ++i) {
        auto& some = *stones.told.add_soilder();
        some.set_index(kind);
        some.set_num(1);
    }
    // If there were six slots with a strength of 60 together, an army of 10,000 would meet 6 *
    // 0.65 * 10,000 / 60 = 650 soldiers. At least one remains against the weakest army.
    const int number =
        std::max(1, static_cast<int>(Army::slots * strength * strengthOf(army) / strengthOf(stones)));
    for (int i = 0; i < Army::slots; ++i) {
        auto& some = *stones.told.mutable_soilder(i);
        // The remainder goes to the first slots, one each: 650 in six slots make 109 twice and 108
        // four times.
        some.set_num(number / Army::slots + (i < number % Army::slots));
        // With fewer soldiers than slots some stay empty, and an empty slot must not name a kind.
        if (some.num() == 0) some.set_index(0);
    }
    return stones;
}

// Needs a giant in the player's region. The whole strength of the army counts as damage, whatever
// became of it in battle, and the points of this blow are returned.
int strikeBoss(Player& player, const Army& army) {
    Boss& boss = changeBoss(player.region());
    // Booked before the blow with the giant's end, so even a single blow brings the player into
    // the finale. Later blows change nothing about it.
    awaitFinale(player, ActivityId::GiantHunt, boss.end());
    const int points = strike(boss, player.uid(), static_cast<int>(strengthOf(army)));
    tellRanking(player.region());
    return points;
}

void rewardHunter(Player& player) {
    // The hunt is over by now, so this has to be the latest giant and not one who can still be
    // fought.
    const Boss* boss = latestOf(player.region());
    if (!boss) return;
    const Rank own = rankOf(boss, player.uid());
    const auto rewards = rewardsOf(tables().get("WorldBossReward", own.rank()));
    // A rank without rewards gets no letter at all.
    if (rewards.empty()) return;
    auto& letter = writeText(player, pb::PB_Mail::SystemReward, "KV_LETTER_BOSS");
    letter.mutable_text()->add_param()->set_text(std::to_string(own.rank()));
    letter.mutable_text()->add_param()->set_text(std::to_string(own.score()));
    for (const Reward& reward : rewards) *letter.add_item() = itemOf(reward);
    letter.set_take(false);
}

}  // namespace korvalt::server
