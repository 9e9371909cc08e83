/*
 * Checks the daily gifts, the chests and the promised gift by moving the clock on and sending
 * requests. comeAfter() passes days and then lets the world receive the player, while passDays()
 * alone brings no login, so both ways of reaching a new day are tried. Gifts are checked by what
 * the player then owns, chests mostly by the prize number in the answer.
 */
#include "server/rules/LoginRewards.h"

#include <gmock/gmock.h>

#include "base/GameData.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using Take = pb::SceTakeLottery;

class LoginRewardsTest : public RulesTest {
protected:
    // Comes again after so many days.
    void comeAfter(int days) {
        passDays(days);
        world.receive(player);
    }
    // The prize of a chest, or minus the reason why there is none.
    int take(Take::Type type) {
        Take request;
        request.set_type(type);
        const auto answer = world.answer(player, request);
        const auto& told = static_cast<const pb::SseTakeLottery&>(*answer);
        EXPECT_EQ(told.type(), type);
        // A daily gift sets no rewardid, so its success reads as 0, while refusals are negative.
        return told.result() == 0 ? told.rewardid() : -told.result();
    }
    static constexpr int impossible = -static_cast<int>(Refusal::Impossible);
};

TEST_F(LoginRewardsTest, DaysInARowBringTheirGiftsAndBeginAnew) {
    comeAfter(0);
    EXPECT_EQ(take(Take::DailyLogin), 0);
    EXPECT_EQ(count(player.prop().prop(), 50001), 1);
    EXPECT_EQ(take(Take::DailyLogin), impossible);
    comeAfter(0);
    EXPECT_EQ(player.lottery().unbreaklogin(), 1) << "twice on one day";

    passDays(1);  // he stays over midnight
    const int gems = player.user().gem();
    // No login came today, so the request itself must count the day. The run's second gift brings
    // 15 gems.
    EXPECT_EQ(take(Take::DailyLogin), 0);
    EXPECT_EQ(player.user().gem(), gems + 15);
    for (int day = 3; day <= 6; ++day) comeAfter(1);
    EXPECT_EQ(player.lottery().unbreaklogin(), 6);
    // Day 6 brings the first gift again, so the item's count goes from 1 to 2.
    EXPECT_EQ(take(Take::DailyLogin), 0);
    EXPECT_EQ(count(player.prop().prop(), 50001), 2);
    comeAfter(2);
    EXPECT_EQ(player.lottery().unbreaklogin(), 1);
}

TEST_F(LoginRewardsTest, ChestsHoldWhatTheirPicturesPromise) {
    comeAfter(0);
    player.mutable_user()->set_gem(30'000);
    const auto isIn = [](int prize, const char* pool) {
        return tables().get("Dailylottery", prize).integer(pool) == 1;
    };
    EXPECT_TRUE(isIn(take(Take::FreeLottery), "Free"));
    EXPECT_EQ(take(Take::FreeLottery), impossible);
    for (int i = 0; i < 50; ++i) {
        // The gems are read first, since declarations run from left to right. Prize 10071 pays 88
        // gems back: 50 less and 88 more leaves him 38 richer.
        const int gems = player.user().gem(), prize = take(Take::BigGemLottery);
        EXPECT_TRUE(isIn(prize, "Gem50")) << prize;
        EXPECT_EQ(player.user().gem(), gems - 50 + (prize == 10071 ? 88 : 0));
    }

    player.mutable_user()->set_level(19);
    EXPECT_EQ(take(Take::SuperGemLottery), -static_cast<int>(Refusal::Level));
    player.mutable_user()->set_level(20);
    for (int day = 0; day < 3; ++day) {
        // Five super chests a day are allowed, the sixth is refused, and the next day begins again
        // at none.
        for (int i = 0; i < 5; ++i)
            EXPECT_THAT(GameDataLottery::superprizes, testing::Contains(take(Take::SuperGemLottery)));
        EXPECT_EQ(take(Take::SuperGemLottery), impossible);
        comeAfter(1);
    }
    // One gem short of the price; the daily gift costs nothing and still works.
    player.mutable_user()->set_gem(49);
    EXPECT_EQ(take(Take::BigGemLottery), -static_cast<int>(Refusal::Gems));
    EXPECT_EQ(take(Take::DailyLogin), 0);
}

TEST_F(LoginRewardsTest, ChestsLeaveFragmentsWhileTheyCanBeExchanged) {
    player.mutable_user()->set_gem(1000);
    world.open(player.now());
    take(Take::FreeLottery);
    EXPECT_EQ(player.chest_fragments().fragment(), 0);
    // Six days after the opening, the free chest and the luxury one leave 60 fragments together.
    comeAfter(6);
    take(Take::FreeLottery);
    take(Take::BigGemLottery);
    EXPECT_EQ(player.chest_fragments().fragment(), 60);
}

TEST_F(LoginRewardsTest, WhoEndsTheGuideIsGivenMoreOnAnotherDay) {
    const auto told = [&] {
        std::vector<bool> rewarded;
        // Each call sees only news since the one before, so the earlier promise doesn't show up
        // again.
        for (const auto& [uid, news] : world.takeNews())
            if (const auto* gift = dynamic_cast<const pb::SseNextDayReward*>(news.get()))
                rewarded.push_back(gift->rewarded());
        return rewarded;
    };
    using testing::ElementsAre;
    comeAfter(0);
    comeAfter(1);
    EXPECT_THAT(told(), ElementsAre());
    ask(pb::SceGuideComplete());
    EXPECT_THAT(told(), ElementsAre(false));
    // The guide ends only once, so no second promise is told.
    ask(pb::SceGuideComplete());
    comeAfter(0);
    EXPECT_THAT(told(), ElementsAre());
    // Read after the guide's own gifts, so the 50 more at the end are the promised ones, given
    // once.
    const int soldiers = count(player.soilder().idle(), 20002);
    comeAfter(3);
    EXPECT_THAT(told(), ElementsAre(true));
    comeAfter(0);
    comeAfter(1);
    EXPECT_THAT(told(), ElementsAre());
    EXPECT_EQ(count(player.soilder().idle(), 20002), soldiers + 50);
}

}  // namespace
}  // namespace korvalt::server
