/*
 * Runs the arena, where lords fight for places on a ladder that they share with neighbours and
 * robots. A player is offered rivals and attacks one with an army that also becomes his defence.
 * The outcome is kept as a fight on the ladder, from which the history is told. Each attack also
 * sees to it that two events are pending, the evening's rewards and a challenge by a neighbour,
 * and these run later without any request. Places count from 0 in here and from 1 for the client.
 */
#include "server/rules/Arena.h"

#include <algorithm>
#include <cmath>

#include "base/Dates.h"
#include "base/GameData.h"
#include "protocol/arena.pb.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Affairs.h"
#include "server/rules/Alliances.h"
#include "server/rules/Items.h"
#include "server/rules/Ladder.h"
#include "server/rules/Lord.h"
#include "server/rules/Mail.h"
#include "server/rules/Marches.h"

namespace korvalt::server {

namespace {

using RankItem = pb::SseArenaRankLoad::RankItem;
using Event = Player::ArenaEvent;

constexpr int minute = 60, day = 24 * 3600;
constexpr int challengesOfDay = 5;
constexpr int waitOfFight = 10 * minute, longestWait = 30 * minute;
constexpr int rivals = 3, secondsOfRivals = 5 * minute;
constexpr int challengedAfter = 10 * minute, orLater = 30 * minute;

bool isClosed(int time) { return GameDataArena::isClosed(minuteOfDay(time)); }

// Challenges that were bought but not used stay for the next day.
Player::ArenaDay& todayOf(Player& player) {
    Player::ArenaDay& today = *player.mutable_arena();
    if (const int date = dateOf(player); today.day() != date) {
        today.set_day(date);
        // Fills up to five and takes nothing away: 2 left become 5, while 7 left stay 7.
        today.set_challenges(std::max(today.challenges(), challengesOfDay));
        today.set_bought(0);
    }
    return today;
}

int waitOf(const Player& player) { return std::max(0, player.arena().wait_end() - player.now()); }
// Waiting time alone doesn't stop a player. Once it has grown to the longest wait, he is held
// until all of it has run off.
bool mustWait(const Player& player) { return player.arena().must_wait() && waitOf(player) > 0; }

// Offers three fighters above the player and within reach, each farther up than the one before. Near the top
// there aren't enough of them, so those below him count too.
void offerRivals(Player& player) {
    // A third of the way to the top is within reach, but at least three places, and never more
    // than there are above him.
    const int own = placeOf(player.uid()), reach = std::min(own, std::max(rivals, own / 3));
    auto& offered = *player.mutable_arena()->mutable_rival();
    offered.Clear();
    const auto offer = [&](int place) { *offered.Add() = ladder().fighter(place).uid(); };
    if (reach < rivals) {
        // The first three from the top without himself: at place 1 these are 0, 2 and 3.
        for (int place = 0; offered.size() < rivals; ++place)
            if (place != own) offer(place);
    } else {
        for (int part = 0; part < rivals; ++part) {
            // Cuts the reach into three bands and draws one place from each, so nobody is offered
            // twice. At place 90 the reach is 30, and the rivals come from 80 to 89, 70 to 79 and
            // 60 to 69.
            const int nearest = part * reach / rivals, next = (part + 1) * reach / rivals;
            offer(own - 1 - nearest - roll(player, next - nearest));
        }
    }
    player.mutable_arena()->set_rivals_end(player.now() + secondsOfRivals);
}

// The client has the rest about robots in its tables.
void describe(const Fighter& fighter, int place, RankItem& item) {
    item.set_uid(fighter.uid());
    item.set_rank(place + 1);
    item.set_score(fighter.score());
    if (robotOf(fighter.uid())) return;
    // Works for neighbours as well as players, so neither has to be told apart here.
    const Lord lord = lordOf(fighter.uid());
    item.set_name(lord.name);
    item.set_level(lord.level);
    item.set_power(lord.power);
    item.set_typeid_(fighter.general().typeid_());
    item.set_nameid(fighter.general().nameid());
    item.set_slevel(fighter.general().slevel());
}

pb::SseArena arenaOf(Player& player) {
    const Player::ArenaDay& today = todayOf(player);
    // Rivals who have dropped off the ladder have no place that could be described below, so one
    // of them is enough to draw new ones. The reference to today sees the new list, as both are
    // the same data.
    if (today.rival().empty() || !std::ranges::all_of(today.rival(), isOnLadder)) offerRivals(player);
    const int place = placeOf(player.uid());
    pb::SseArena arena;
    // Shown to a player who has no entry on the ladder; he gets no rank either.
    arena.set_score(3000);
    if (isOnLadder(player.uid())) {
        const Fighter& own = ladder().fighter(place);
        arena.set_rank(place + 1);
        arena.set_score(own.score());
        arena.set_win(own.win());
        arena.set_lose(own.lose());
        arena.set_winstreak(own.streak());
        *arena.mutable_enemy() = own.enemy();
    }
    arena.set_challenges(today.challenges());
    arena.set_buycount(today.bought());
    arena.set_attackcd(waitOf(player));
    arena.set_canattack(!mustWait(player));
    arena.set_refreshcd(std::max(0, today.rivals_end() - player.now()));
    for (const std::string& uid : today.rival())
        describe(ladder().fighter(placeOf(uid)), placeOf(uid), *arena.add_rival());
    return arena;
}
void tellArena(Player& player) { world().tell(player.uid(), arenaOf(player)); }
// A victory changes the places of other fighters too, and the rivals that players see.
void tellArenaToAll() {
    // Robots and neighbours have no client to tell. The check must come before find(), which would
    // turn a neighbour into a player.
    for (const Fighter& fighter : ladder().fighter())
        if (!robotOf(fighter.uid()) && !homeOfNeighbour(fighter.uid()))
            tellArena(*world().find(fighter.uid()));
}

void look(Player& player, const pb::SceArena&, pb::SseArena& answer) { answer = arenaOf(player); }

void lookForOthers(Player& player, const pb::SceArenaRivalRefresh&) {
    // Asking for new rivals is possible once five minutes are over. A victory brings new ones
    // without this wait.
    require(player.arena().rivals_end() <= player.now(), Refusal::Impossible);
    offerRivals(player);
    tellArena(player);
}

void rank(Player&, const pb::SceArenaRankLoad& request, pb::SseArenaRankLoad& answer) {
    constexpr int most = 100;
    const auto [first, end] = pageOf(request, ladder().fighter_size());
    // Sends at most 100 entries, however long a page the client asks for.
    for (int place = first; place < std::min(end, first + most); ++place)
        describe(ladder().fighter(place), place, *answer.add_rankitem());
}

void inspect(Player&, const pb::SceArenaMarchLoad& request, pb::SseArenaMarchLoad& answer) {
    require(isOnLadder(request.uid()), Refusal::Impossible);
    const Fighter fighter = ladder().fighter(placeOf(request.uid()));
    answer.set_winstreak(fighter.streak());
    if (robotOf(fighter.uid())) return;
    const Lord lord = lordOf(fighter.uid());
    answer.set_name(lord.name);
    answer.set_level(lord.level);
    answer.set_power(lord.power);
    if (const Alliance* alliance = allianceOf(fighter.uid())) answer.set_unionname(alliance->name());
    // Known players have skills to show. For others this is null and the skills stay empty,
    // whereas find() would make a player of a neighbour just because somebody looked at him.
    if (const Player* known = world().known(fighter.uid()))
        for (const auto& skill : known->skill().skill()) {
            answer.set_totalskill(answer.totalskill() + skill.level());
            // The sum takes in every skill, the maximum just the first of the highest: levels 3,
            // 7, 7 give 17 and the second skill.
            if (skill.level() <= answer.maxskilllv()) continue;
            answer.set_maxskillid(skill.id());
            answer.set_maxskilllv(skill.level());
        }
    const Army army = armyOf(fighter);
    *answer.mutable_soilder() = army.told.soilder();
    const auto& leader = army.told.general();
    auto& general = *answer.mutable_general();
    general.set_typeid_(leader.typeid_());
    general.set_nameid(leader.nameid());
    general.set_level(leader.level());
    general.set_slevel(leader.slevel());
    general.set_str(leader.strengh());
    general.set_agi(leader.agility());
    general.set_int_(leader.intelligence());
    general.set_dura(leader.durable());
    *general.mutable_equipment() = fighter.general().equipment();
}

// The stones that an attacker has won aren't taken from the defender, so they don't stand in the defender's
// report.
void loadHistory(Player& player, const pb::SceArenaHistoryLoad&, pb::SseArenaHistoryLoad& answer) {
    for (const Arena::Fight& fight : ladder().fight()) {
        const bool attacked = fight.attacker().uid() == player.uid();
        // Leaves out the fights of others and those that are a day old or older.
        if ((!attacked && fight.defender().uid() != player.uid()) || fight.time() <= player.now() - day)
            continue;
        // Both sides keep their own change of place and score, so the same fight reads differently
        // for each.
        const auto& side = attacked ? fight.attacker() : fight.defender();
        pb::PB_ArenaBattle& report = *answer.add_historylist();
        report.set_id(fight.id());
        report.set_time(fight.time());
        report.set_rankchange(side.places());
        report.set_score(side.score());
        *report.mutable_battle() = fight.battle();
        if (!attacked) report.mutable_battle()->clear_reward();
    }
}

void buy(Player& player, const pb::SceArenaBuy& request) {
    Player::ArenaDay& today = todayOf(player);
    if (request.type() == pb::SceArenaBuy::ArenaBuyT_Time) {
        require(waitOf(player) > 0, Refusal::Impossible);
        // A minute that has begun is paid in full: 61 seconds cost two. The price must be worked
        // out before the wait is cleared.
        payGems(player, GameDataArena::cdMinuteCost * ((waitOf(player) + minute - 1) / minute));
        // This also lifts the block of mustWait, which holds no longer than the wait itself.
        today.set_wait_end(player.now());
    } else {
        require(request.type() == pb::SceArenaBuy::ArenaBuyT_Challenge, Refusal::Impossible);
        // The players see a VIP level that is lower by one, and this limit is for the one that they see.
        const Row vip = tables().get("Vip", player.vip().level() - 1);
        require(today.bought() < vip.integer("BuyArenaTimes"), Refusal::Vip);
        payGems(player, GameDataArena::buyChallengeCost);
        // Counts towards the limit of the day and starts at 0 tomorrow, while the challenge itself
        // is kept until it is used.
        today.set_bought(today.bought() + 1);
        today.set_challenges(today.challenges() + 1);
    }
    tellArena(player);
}

// Keeps at most one pending event of a kind. Further fights therefore don't put off the rewards or
// the challenge that an earlier one has set.
void expect(Player& player, Event::Kind kind, int time) {
    if (std::ranges::count(player.arena_event(), kind, [](const Event& event) { return event.kind(); }) > 0)
        return;
    Event& event = *player.add_arena_event();
    event.set_id(newId(player));
    event.set_time(time);
    event.set_kind(kind);
}

int nextEvening(int now) {
    const auto eveningOf = [](std::int64_t time) {
        return static_cast<int>(parseTime(dateAndTime(time).substr(0, 10) + " 21:00:00"));
    };
    // At 21:00:00 sharp this gives tomorrow, because the rewards of today set the next ones at
    // that very moment and would otherwise come again at once.
    return eveningOf(now) > now ? eveningOf(now) : eveningOf(daysLater(now, 1));
}

// Gives the stones and also writes them into the battle, so that the report shows them.
void winStones(Player& player, bool fromEnemy, pb::PB_BattleProfile& battle) {
    using namespace GameDataArena;
    // The 1 makes the upper bound one of the possible results.
    int stones = dropStoneDown + roll(player, dropStoneUp - dropStoneDown + 1);
    if (fromEnemy) stones = static_cast<int>(std::lround(stones * defeatEnemyFactor));
    giveReward(player, RewardType::StarStone, "", stones);
    pb::PB_Item& reward = *battle.add_reward();
    reward.set_type(pb::PB_Item::StarStone);
    reward.set_num(stones);
}

// A beaten enemy is no enemy any more, so that a revenge counts once. Returns whether he was one.
bool settleWith(Fighter& fighter, const std::string& enemy) {
    auto& enemies = *fighter.mutable_enemy();
    const auto known = std::ranges::find(enemies, enemy);
    if (known == enemies.end()) return false;
    enemies.erase(known);
    return true;
}
void resent(Fighter& fighter, const std::string& enemy) {
    constexpr int most = 20;
    // Takes out an older entry of the same enemy first, so he stands in the list once and as the
    // newest.
    settleWith(fighter, enemy);
    fighter.add_enemy(enemy);
    // The 21st enemy pushes out the one who has been there longest.
    if (fighter.enemy_size() > most) fighter.mutable_enemy()->erase(fighter.enemy().begin());
}

void attack(Player& player, const pb::SceArenaAttack& request, pb::SseArenaAttack& answer) {
    require(player.user().level() >= GameDataArena::unlocklevel, Refusal::Level);
    require(!isClosed(player.now()), Refusal::ArenaClosed);
    Player::ArenaDay& today = todayOf(player);
    require(today.challenges() > 0, Refusal::ArenaChallenges);
    require(!mustWait(player), Refusal::ArenaWait);
    const std::string& rival = request.targetuid();
    require(isOnLadder(rival) && rival != player.uid(), Refusal::Impossible);
    const Formation formation = formationOf(request.soilder());
    const auto& general = requireAtHome(player, request.general(), formation);

    // What he attacks with is kept on the ladder, and defends him when he is challenged later.
    Fighter& own = fighterOf(player.uid());
    *own.mutable_general() = general;
    *own.mutable_soilder() = formation;
    const Army army = armyOf(player, general, formation), enemy = armyOf(fighterOf(rival));
    // A reference into the fight that the ladder keeps. Stones added to it appear in the
    // attacker's history as well as in the answer, which is copied after they are won.
    pb::PB_BattleProfile& battle = *duel(player, player.uid(), army, rival, enemy).mutable_battle();
    // The rival remembers the attacker whether he has won or lost.
    resent(fighterOf(rival), player.uid());
    if (battle.info().attackerwin()) {
        // Beating an enemy is a revenge: it strikes him off the list and raises the number of
        // stones.
        winStones(player, settleWith(own, rival), battle);
        player.set_arena_wins(player.arena_wins() + 1);
        // The victory has changed places, so the old rivals no longer fit. This has to follow the
        // duel.
        offerRivals(player);
    }
    *answer.mutable_battle() = battle;
    countDeed(player, Deed::ArenaFight);

    today.set_challenges(today.challenges() - 1);
    // Adds ten minutes to what is left. Fights at minutes 0, 1, 2 and 3 leave waits of 10, 19, 28
    // and 37 minutes.
    today.set_wait_end(player.now() + waitOf(player) + waitOfFight);
    // Reads the wait that was just set, so the order matters. In that example the fourth fight is
    // the first to reach 30 minutes and block the next.
    today.set_must_wait(waitOf(player) >= longestWait);
    expect(player, Event::Rewards, nextEvening(player.now()));
    // The challenge comes between 10 and 40 minutes after the fight, unless one is pending
    // already.
    expect(player, Event::Challenge, player.now() + challengedAfter + roll(player, orLater));
    tellArenaToAll();
}

// The next neighbour below attacks the lord to get his place. Every other time he brings enough soldiers to
// win.
void beChallenged(Player& player) {
    // Tries again half an hour later, as often as needed until the arena is open.
    if (isClosed(player.now())) return expect(player, Event::Challenge, player.now() + orLater);
    const auto& fighters = ladder().fighter();
    // The search begins at the lord's own place, but he is no neighbour, so whoever is found
    // stands below him.
    const auto below = std::find_if(fighters.begin() + placeOf(player.uid()), fighters.end(),
                                    [](const Fighter& fighter) { return homeOfNeighbour(fighter.uid()); });
    // Without a neighbour below no new challenge is set; his next attack will do that.
    if (below == fighters.end()) return;
    // A copy, because the duel may move fighters on the ladder.
    const std::string uid = below->uid();
    const Army defence = armyOf(fighterOf(player.uid()));
    Army army = armyOf(*below);
    if (roll(player, 2) == 0)
        for (int more = 0; more < 100 && !beats(army, defence); ++more)
            for (auto& soldiers : *army.told.mutable_soilder())
                soldiers.set_num(soldiers.num() + soldiers.num() / 10 + 1);
    duel(player, uid, army, player.uid(), defence);
    resent(fighterOf(player.uid()), uid);
    tellArenaToAll();
}

// The number is the end of the column names, so "0" reads ItemType0 and ItemIndex0. A type that
// isn't valid encloses nothing.
void enclose(pb::PB_Mail::Mail_SystemText& letter, const Row& row, const std::string& number, int count) {
    const Reward reward{rewardType(row.text("ItemType" + number)), row.text("ItemIndex" + number),
                        static_cast<double>(count)};
    if (reward.type != RewardType::Invalid) *letter.add_item() = itemOf(reward);
}

// The row whose two columns enclose the value. If the second column is empty, there is no upper limit.
Row bandOf(const char* table, const char* from, const char* to, int value) {
    for (const Row row : tables().getAll(table))
        if (row.integer(from) <= value && (row.text(to).empty() || value <= row.integer(to))) return row;
    // An empty row when no band holds the value.
    return {};
}

void reward(Player& player) {
    // The table counts places from 1, like the client.
    const int place = placeOf(player.uid()) + 1, score = fighterOf(player.uid()).score();
    auto& letter = writeText(player, pb::PB_Mail::SystemReward, "KV_LETTER_ARENA");
    letter.mutable_text()->add_param()->set_text(std::to_string(place));
    letter.mutable_text()->add_param()->set_text(std::to_string(score));
    // Places fall as they get better, so RankUp holds the smaller number and is the lower bound
    // here.
    const Row byPlace = bandOf("RankReward", "RankUp", "RankLow", place);
    const Row byScore = bandOf("ScoreReward", "ScoreLow", "ScoreUp", score);
    for (const char* number : {"0", "1"})
        enclose(letter, byPlace, number, byPlace.integer(std::string("ItemNum") + number));
    for (const char* number : {"0", "1", "2", "3", "4"}) {
        const int least = byScore.integer(std::string("ItemNumLow") + number);
        const int most = byScore.integer(std::string("ItemNumUp") + number);
        // Rewards for the score vary between the two amounts, both included; those for the place
        // are fixed.
        enclose(letter, byScore, number, least + roll(player, most - least + 1));
    }
    letter.set_take(false);
    // Sets the rewards of the next evening, so they go on daily without another fight. This takes
    // effect only if the event that is happening has left the list by now, because expect() adds
    // no second one of its kind.
    expect(player, Event::Rewards, nextEvening(player.now()));
}

void happen(Player& player, const Event& event) {
    if (event.kind() == Event::Rewards) reward(player);
    if (event.kind() == Event::Challenge) beChallenged(player);
}

}  // namespace

void addArenaRules(Rules& rules) {
    rules.on(look);
    rules.on(lookForOthers);
    rules.on(rank);
    rules.on(inspect);
    rules.on(loadHistory);
    rules.on(buy);
    rules.on(attack);
    rules.mend(leaveOutMissingFighters);
    // Hands over the list of pending events together with what to do when one of them is due.
    rules.finish([](Player& player) { return player.mutable_arena_event(); }, happen);
}

}  // namespace korvalt::server
