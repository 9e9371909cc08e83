// Activities that bring something each day.
#include "base/testing/AtHour.h"
#include "protocol/activity.pb.h"
#include "protocol/pay.pb.h"
#include "server/Lists.h"
#include "server/rules/Affairs.h"
#include "server/rules/Lord.h"
#include "server/rules/Purchases.h"
#include "server/rules/Resources.h"
#include "server/rules/activities/GatheringContest.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class DayRewardsTest : public RulesTest {
protected:
    // Serves the requests that name their reward by an id alone.
    template <class Request>
    Refusal take(int id) {
        Request request;
        request.set_id(id);
        return ask(request);
    }
};

TEST_F(DayRewardsTest, RewardGemsBoughtInADayAndInTheWeek) {
    const auto buy = [&](int package) {
        EXPECT_FALSE(world.attempt([&] { givePackage(*world.find("1"), package); }));
    };
    // The local name hides the fixture's template, which therefore has to be called by its full
    // name.
    const auto take = [&](int id) { return DayRewardsTest::take<pb::SceActivityLimitTimePayTake>(id); };
    constexpr int gems = 10002, daily = 1, ofTheWeek = 6;
    // Bought too early: the total must still be 0 when the activity begins.
    buy(gems);
    EXPECT_FALSE(player.has_generous_week()) << "it doesn't run yet";
    EXPECT_EQ(take(daily), Refusal::ActivityOver);
    beOnDay(10);
    ASSERT_TRUE(player.has_generous_week());
    EXPECT_EQ(player.generous_week().totalpay(), 0);
    EXPECT_EQ(take(daily), Refusal::Impossible);
    while (player.generous_week().totalpay() < 300) buy(gems);
    EXPECT_EQ(take(daily), none);
    EXPECT_EQ(take(ofTheWeek), none);
    EXPECT_EQ(take(daily), Refusal::Impossible) << "once a day";
    passDays(1);
    EXPECT_EQ(take(daily), Refusal::Impossible) << "the gems were yesterday's";
    buy(gems);
    EXPECT_EQ(take(daily), none);
    // The week's reward stays taken, while the daily one could be earned again by a new purchase.
    EXPECT_EQ(take(ofTheWeek), Refusal::Impossible) << "once";
    passDays(6);
    EXPECT_FALSE(player.has_generous_week());
}

TEST_F(DayRewardsTest, RewardGemsPaidToday) {
    const auto take = [&](int tier) { return DayRewardsTest::take<pb::SceActivityUseGemTake>(tier); };
    beOnDay(24);
    // A negative payment hands out gems and mustn't count as spending. Otherwise the sum after the
    // next line would be -501 and the first tier would be refused.
    payGems(player, -1000);
    payGems(player, 499);
    EXPECT_EQ(take(1), none);
    EXPECT_EQ(take(1), Refusal::Impossible) << "once a day";
    EXPECT_EQ(take(2), Refusal::Impossible) << "one gem is missing";
    // 499 + 1 = 500 reaches the second tier exactly.
    payGems(player, 1);
    EXPECT_EQ(take(2), none);
    passDays(1);
    EXPECT_EQ(take(1), Refusal::Impossible) << "each day begins anew";
    passDays(4);
    // Gems are paid once more, so that the refusal can't come from having spent nothing that day.
    payGems(player, 100);
    EXPECT_EQ(take(1), Refusal::ActivityOver);
}

TEST_F(DayRewardsTest, GiveAndSellOnEachDayOfTheFair) {
    using Take = pb::SceActivityNationalDayGiftTake;
    const auto take = [&](Take::NationalDayGiftType type) {
        Take request;
        request.set_gifttype(type);
        return ask(request);
    };
    EXPECT_EQ(take(Take::FREE), Refusal::ActivityOver);
    beOnDay(44);
    const int gems = player.user().gem();
    EXPECT_EQ(take(Take::FREE), none);
    EXPECT_EQ(player.user().gem(), gems + 10);
    EXPECT_EQ(take(Take::FREE), Refusal::Impossible) << "once a day";
    EXPECT_EQ(take(Take::VIP), Refusal::Vip);
    player.mutable_vip()->set_level(3);
    EXPECT_EQ(take(Take::VIP), none);
    // The free gift brought 10 gems and the offer cost 25, which leaves the player 15 below where
    // he began.
    EXPECT_EQ(player.user().gem(), gems + 10 - 25);
    EXPECT_EQ(player.fair().sellcnt(), 1);
    EXPECT_EQ(take(Take::VIP), Refusal::Impossible);
    passDays(6);
    EXPECT_EQ(take(Take::FREE), none);
    // The VIP level still suffices, so it is the price that stops him.
    EXPECT_EQ(take(Take::VIP), Refusal::Gems) << "the last day's costs more";
    passDays(1);
    EXPECT_FALSE(player.has_fair());
    EXPECT_EQ(take(Take::FREE), Refusal::ActivityOver);
}

TEST_F(DayRewardsTest, BakeACakeEachEvening) {
    const auto take = [&](int cake) { return DayRewardsTest::take<pb::SceActivityMidAutumnTake>(cake); };
    const auto stored = [&](pb::SseResource::Type type) {
        // Looks the entry up at each call, so the amounts are read as they are after the latest
        // request.
        return find(player.mutable_resource()->mutable_res(), type);
    };
    beOnDay(58);
    const auto wood = stored(pb::SseResource::WOOD)->base();
    EXPECT_EQ(take(10002), Refusal::Impossible) << "tomorrow's";
    EXPECT_EQ(take(10001), none);
    EXPECT_GT(stored(pb::SseResource::WOOD)->base(), wood);
    EXPECT_EQ(take(10001), Refusal::Impossible) << "one a day";
    // From the first evening to the fifth: 10005 is today's cake now.
    passDays(4);
    EXPECT_EQ(take(10004), Refusal::Impossible) << "yesterday's";
    const auto iron = stored(pb::SseResource::IRON)->base();
    // Fills the store with gold, so that the gold in the cake finds no room. The cake must then be
    // refused as a whole: the iron, checked below, mustn't arrive by itself.
    gain(player, pb::SseResource::GOLD, 1'000'000);
    EXPECT_EQ(take(10005), Refusal::Impossible) << "no room for all of it";
    EXPECT_EQ(stored(pb::SseResource::IRON)->base(), iron);
    payGold(player, 1'001'000);
    EXPECT_EQ(take(10005), none);
    EXPECT_GT(stored(pb::SseResource::IRON)->base(), iron);
    passDays(1);
    EXPECT_FALSE(player.has_cakes());
}

TEST_F(DayRewardsTest, GoOnWhereADayComesAgain) {
    // Each case names a day, a way to reach 7 in that day's activity and a way to read it back.
    // Return types are spelled out where a getter may give another type, since a lambda turns into
    // a function pointer only if the return types are the same.
    const struct {
        int day;
        void (*play)(Player&);
        std::int64_t (*reached)(const Player&);
    } cases[] = {{10, [](Player& player) { countDeed(player, Deed::Recharging, 7); },
                  [](const Player& player) -> std::int64_t { return player.generous_week().todaypay(); }},
                 {19,
                  [](Player& player) {
                      March march;
                      march.add_resource()->set_type(pb::SseResource::WOOD);
                      march.mutable_resource(0)->set_num(7);
                      countGathered(player, march);
                  },
                  [](const Player& player) { return player.gathered().res(1).total(); }},
                 {28, [](Player& player) { player.mutable_slot_machine()->set_first(7); },
                  [](const Player& player) -> std::int64_t { return player.slot_machine().first(); }}};
    for (const auto& [day, play, reached] : cases) {
        const AtHour morning(1, player.now());
        // Ten characters keep the date and drop the time of day.
        const std::string opened = dateAndTime(daysLater(player.now(), -day)).substr(0, 10);
        world.open(parseTime(opened));
        pass(0);
        play(player);
        const AtHour evening(18, player.now());
        // Opens the world by the same date again, now under the evening's clock. play isn't
        // repeated, so the 7 read below must have been kept.
        world.open(parseTime(opened));
        pass(0);
        EXPECT_EQ(reached(player), 7) << day;
        // Eight hours after 18 o'clock it is 2 o'clock on the next date, the one on which play was
        // called. A count that began anew with each change of date would be lost here.
        pass(8 * 3600);
        EXPECT_EQ(reached(player), 7) << day << ", when its date has come again";
        passDays(1);
    }
}

}  // namespace
}  // namespace korvalt::server
