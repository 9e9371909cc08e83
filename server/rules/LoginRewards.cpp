/*
 * Hands out what a day brings: a gift for days in a row, a free chest, chests for gems, and a
 * promised gift on a later day. Requests and logins go through countDay() first, since the run of
 * days and the daily limits depend on today's date. The player's lottery message keeps the run,
 * the dates of the last takings and the count of super chests.
 */
#include "server/rules/LoginRewards.h"

#include "base/Dates.h"
#include "base/GameData.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/FragmentExchange.h"

namespace korvalt::server {

namespace {

using namespace GameDataLottery;

// Counts the days on which the player was here. This isn't only for logins, since he may stay over midnight.
int countDay(Player& player) {
    const int today = dateOf(player);
    if (player.login_day() == today) return today;
    // A run of 3 last counted yesterday becomes 4; after a gap, or on the very first day, it
    // begins at 1.
    const bool inARow = player.has_login_day() && daysBetween(player.login_day(), today) == 1;
    player.mutable_lottery()->set_unbreaklogin(inARow ? player.lottery().unbreaklogin() + 1 : 1);
    player.set_login_day(today);
    return today;
}

void tellOfNextDay(const Player& player, bool rewarded) {
    pb::SseNextDayReward news;
    news.set_rewarded(rewarded);
    world().tell(player.uid(), news);
}

void welcome(Player& player) {
    // Counted before the early return, so a login without a promised gift still counts.
    const int today = countDay(player);
    // The stored day is that of the promise, so the gift waits for any other date.
    if (!player.has_next_day_gift() || player.next_day_gift() == today) return;
    player.clear_next_day_gift();
    giveRewards(player, tables().get("ReLoginRewards", 1));
    tellOfNextDay(player, true);
}

void tellState(Player& player, const pb::SceLotterySync&, pb::SseLottery& answer) {
    // Without this, a player who stayed over midnight would be shown yesterday's run.
    countDay(player);
    answer = player.lottery();
}

void take(Player& player, const pb::SceTakeLottery& request, pb::SseTakeLottery& answer) {
    const int today = countDay(player);
    pb::SseLottery& lottery = *player.mutable_lottery();
    const auto open = [&](ChestPool pool, int fragments) {
        answer.set_rewardid(openChest(player, pool).integer("Id"));
        leaveFragments(player, fragments);
    };
    switch (request.type()) {
        case pb::SceTakeLottery::DailyLogin:
            require(lottery.lastdailyrewarddate() != today, Refusal::Impossible);
            lottery.set_lastdailyrewarddate(today);
            // countDay() keeps the run at 1 or more, so the index isn't negative; with a
            // maxunbreak of 5, day 6 would get row 0 again.
            return giveRewards(player,
                               tables().getAll("LoginRewards")[(lottery.unbreaklogin() - 1) % maxunbreak]);
        case pb::SceTakeLottery::FreeLottery:
            require(lottery.lastfreelotterydate() != today, Refusal::Impossible);
            lottery.set_lastfreelotterydate(today);
            return open(ChestPool::Free, freefragment);
        case pb::SceTakeLottery::BigGemLottery:
            // Paid before the chest opens, so gems won in it can't pay for it.
            payGems(player, bigcost);
            return open(ChestPool::Luxury, bigfragment);
        case pb::SceTakeLottery::SuperGemLottery:
            require(player.user().level() >= superlimit, Refusal::Level);
            // The count belongs to the date stored beside it; yesterday's would otherwise use up
            // today's chests.
            if (lottery.superlotterydate() != today) lottery.set_superlotterycount(0);
            require(lottery.superlotterycount() < supernum, Refusal::Impossible);
            lottery.set_superlotterydate(today);
            lottery.set_superlotterycount(lottery.superlotterycount() + 1);
            payGems(player, supercost);
            return open(ChestPool::Soldiers, superfragment);
        default:
            require(false, Refusal::Impossible);
    }
}

}  // namespace

// What waits for the player each day: three chests, and gifts for the days on which he comes in a row.
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SseLottery&) {});
    rules.welcome(welcome);
    rules.on(tellState);
    rules.on(take);
});

void announceNextDay(Player& player) {
    player.set_next_day_gift(dateOf(player));
    tellOfNextDay(player, false);
}

}  // namespace korvalt::server
