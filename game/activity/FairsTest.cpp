/*
 * Checks the fairs and gift weeks, and which windows open by themselves after login. The tests set
 * the day, tell a state as the server would, and compare the goals, the flash and the pictures
 * with it. Several go on to move the clock or tell a second state while the window is open, to see
 * that old values don't linger. Refused orders, a silent server and full storage are played
 * through as well.
 */
#include "game/activity/ActivitiesManager.h"
#include "game/activity/GenerousWeek/ActivityChargeData.h"
#include "game/activity/GenerousWeek/ChargeActivityWindow.h"
#include "game/activity/HarvestFair/Guoqingmodel.h"
#include "game/activity/KingsThanks/KingGiftModel.h"
#include "game/activity/MoonSupper/midAutumnActivityData.h"
#include "game/activity/NoticeWindow.h"
#include "game/testing/ActivityTest.h"
#include "net/Events.h"
#include "protocol/activity.pb.h"
#include "protocol/pay.pb.h"
#include "ui/AlertMsg.h"
#include "ui/Guide.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class FairsTest : public OnAllScreens<ActivityTest> {
protected:
    FairsTest() : OnAllScreens("fairs") {}

    using GameTest::tell;
    using LordTest::tell;

    void tellRecharges(int today, int week) {
        pb::SseActivityLimitTimePay state;
        // The activity ends three days after the moment of telling, so a later call also moves the
        // end.
        state.set_endtime(static_cast<int>(ServerTimeData->serverNowTimeS()) + 3 * 86'400);
        state.set_todaypay(today);
        state.set_totalpay(week);
        // Gift 1 has been collected in each of these states.
        state.add_takes(1);
        tell(state);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, FairsTest, allScreens(), screenName);

// Goals 3 and 4 ask for 350 and 700 gems in one day, while goal 7 looks at the week. With 350
// today and 1200 in the week, 3 is just reached, 4 isn't although 1200 would be enough, and 7 is.
TEST_P(FairsTest, RewardBoughtGems) {
    beOnDay(10);
    EXPECT_FALSE(ActivityChargeData->isDue()) << "nothing told yet";
    tellRecharges(350, 1200);
    EXPECT_TRUE(ActivityChargeData->isFlash());
    open<ChargeActivityWindow>();
    picture("recharge",
            "Today: 350 This week: 1200 Time left: 3d 0h 0m … gem_small 50 gem x5 baoxiang_2 x1 item_40001 "
            "x6 yes Collected … gem_small 350 gem x35 baoxiang_2 x1 item_40001 x12 Collect gem_small 700 gem "
            "x70 baoxiang_2 x2 item_40001 x19 Not yet");
    EXPECT_TRUE(ActivityChargeData->isFlash()) << "seen today, but gifts are ready";
    const auto goal = [](int id) { return ActivityChargeData->goal(DBCManager->get("PayEventRewards", id)); };
    EXPECT_EQ(goal(1), Goal::Taken);
    EXPECT_EQ(goal(3), Goal::Ready) << "exactly as many";
    EXPECT_EQ(goal(4), Goal::Ahead) << "the gems of the week don't count for the day";
    EXPECT_EQ(goal(7), Goal::Ready);
    tellRecharges(0, 1200);
    EXPECT_EQ(goal(3), Goal::Ahead) << "the open window follows";
    tellRecharges(0, 0);
    EXPECT_FALSE(ActivityChargeData->isFlash());

    tellRecharges(350, 0);
    EXPECT_TRUE(ActivityChargeData->isFlash());
    const auto now = ServerTimeData->serverNowTimeS();
    ServerTimeData->reset(now + 86'400);
    // Looking uses up today's reminder, so a flash after this could only come from a gift that is
    // ready. The state still says 350, but it was told the day before and must count as 0.
    ActivityChargeData->look();
    EXPECT_FALSE(ActivityChargeData->isFlash()) << "those were yesterday's gems";
    EXPECT_EQ(goal(1), Goal::Ahead) << "and yesterday's gift";
    tellRecharges(350, 0);
    EXPECT_TRUE(ActivityChargeData->isFlash());
    // The last state was told a day after `now` and runs for three more, so it ends on the fourth
    // day and this is past it.
    ServerTimeData->reset(now + 5 * 86'400);
    EXPECT_FALSE(ActivityChargeData->isFlash()) << "it is over";
}

TEST_P(FairsTest, OpenTheNewsOnceADayBehindTheRecharges) {
    const auto login = [] {
        Config->dispather.send(entryGameOk);
        Config->dispather.send(newplayerInit);
    };
    // The pointer only carries the window's type and is null; it is never followed. The result is
    // a condition that pilot.until() can ask again and again.
    const auto opens = [](auto* window) {
        return [=] { return DialogManager->find<std::remove_pointer_t<decltype(window)>>() != nullptr; };
    };
    const auto news = opens(static_cast<NoticeWindow*>(nullptr));
    beOnDay(10);
    tellRecharges(0, 0);
    // While a step of the guide is set, login mustn't open anything. The news comes only after the
    // step is cleared and finishNewplayer is sent.
    Config->guideStep = GuideStep{1, 1};
    login();
    pilot.wait(1);
    EXPECT_EQ(DialogManager->topDialog(), nullptr) << "the guide is under way";
    Config->guideStep.reset();
    Config->dispather.send(finishNewplayer);
    ASSERT_TRUE(pilot.until(news));
    DialogManager->closeAll();

    // What was shown today is remembered for each player, so the new one gets his windows on the
    // same day. The news has to wait until he has closed the recharges.
    Config->setUid("2");  // another player, the same day
    login();
    ASSERT_TRUE(pilot.until(opens(static_cast<ChargeActivityWindow*>(nullptr))));
    pilot.wait(1);
    EXPECT_FALSE(news());
    DialogManager->find<ChargeActivityWindow>()->close();
    ASSERT_TRUE(pilot.until(news));
    DialogManager->closeAll();
    pilot.wait(1);
    login();
    pilot.wait(1);
    EXPECT_EQ(DialogManager->topDialog(), nullptr) << "once a day";
}

TEST_P(FairsTest, RewardPaidGems) {
    beOnDay(24);
    // Forgets what the server told, so the window opens without a state and has to wait for one.
    KingGiftModel->restoreOriginal();  // another login
    Dialog* window = openWindow("KingGift");
    picture("spending_awaited", "One moment…");
    EXPECT_FALSE(pilot.sees("lblPrice_Clone")) << "nobody knows yet what he has paid";
    // Long enough for the window to give up waiting and offer to ask again. The tap then makes the
    // second request.
    pilot.wait(16);
    picture("spending_untold", "The server hasn't answered Ask again");
    pilot.tap("again");
    EXPECT_EQ(asked("SceActivityUseGemLoad"), 2);
    window->close();
    pilot.wait(0.5f);
    // Gift 1 is taken and gift 2 costs 500 gems, so 499 leave nothing to collect and one more gem
    // makes the window flash.
    tell<pb::SseActivityUseGem>("todayUse: 499 take: 1");
    EXPECT_FALSE(KingGiftModel->isFlash());
    tell<pb::SseActivityUseGem>("todayUse: 500 take: 1");
    EXPECT_TRUE(KingGiftModel->isFlash());
    openWindow("KingGift");
    picture("spending",
            "Gems paid today: gem_small 500 … Worth 160 gems item_40001 x10 item_20006 x1 tilidan x2 yes "
            "Collected Pay 500 gems Worth 460 gems zhaomuka_2 x2 item_16002 x1 item_15001 x4 Collect Pay "
            "2000 gems");
    EXPECT_TRUE(KingGiftModel->take(2));
    // Orders are kept apart by the gift's id: this one is locked until its answer comes, and a
    // refusal unlocks it without marking the gift as taken.
    EXPECT_FALSE(KingGiftModel->orders.free(2));
    tell<pb::SseActivityUseGemTake>("id: 2 result: 200");
    EXPECT_TRUE(KingGiftModel->orders.free(2)) << "refused: it can still be taken";
    EXPECT_TRUE(KingGiftModel->isFlash());
}

TEST_P(FairsTest, VisitTheFair) {
    beOnDay(44);
    tell<pb::SseActivityNationalDayGiftLoad>("canTakeFreeGift: true canTakeVipGift: true day: 0 sellCnt: 41");
    auto& fair = *openWindow("Guoqing");
    picture("fair",
            "Open: 2023/11/14 to 2023/11/21 … From VIP 2 tilidan x5 Travel Bread x5 At the fair: gem_small "
            "25 Elsewhere: gem_small 50 Today's "
            "bargain: 41 sold Buy");
    pilot.tap("BuyButton");
    agree();
    EXPECT_EQ(asked("SceActivityNationalDayGiftTake"), 1);
    lord.mutable_vip()->set_level(2);
    tell(lord.vip());
    tell<pb::SseActivityNationalDayGiftTake>("giftType: VIP");
    tell<pb::SseActivityNationalDayGiftLoad>(
        "canTakeFreeGift: false canTakeVipGift: true day: 0 sellCnt: 41");
    EXPECT_FALSE(fair.get("BuyButton").enabled()) << "not for his VIP level";
    // Both flags are left out, which protobuf reads as false: nothing more can be had today. As
    // day 0 isn't the last, the button points to tomorrow.
    tell<pb::SseActivityNationalDayGiftLoad>("day: 0 sellCnt: 42");
    EXPECT_EQ(fair.textOf("BuyButton"), phrase("KV_Buy_Tomorrow"));
    picture("fair_tomorrow",
            "Come back tomorrow for more. … At the fair: gem_small 90 … 42 sold Tomorrow (grey)");
    // Days count from 0, so 6 is the seventh and last. With nothing to come, the button says
    // bought instead of tomorrow.
    tell<pb::SseActivityNationalDayGiftLoad>("day: 6 sellCnt: 42");
    EXPECT_EQ(fair.textOf("BuyButton"), phrase("KV_Groupon_Bought"));
    EXPECT_TRUE(fair.get("collected").visible()) << "no other gift comes";
    EXPECT_FALSE(fair.get("tomorrowLabel").visible());
}

TEST_P(FairsTest, EatACakeAnEvening) {
    beOnDay(60);
    // The ids of the cakes are 10000 plus the day: the first was eaten, the second was missed, and
    // today's third is ready.
    tell<pb::SseActivityMidAutumn>("day: 3 takes: 10001");
    EXPECT_TRUE(midAutumnActivityData->isFlash());
    openWindow("midAutumnActivityWindow");
    picture("cakes",
            "yuebing_1 Day 1 Bark Cake Two hours of wood. yes Collected yuebing_2 Day 2 Pebble Cake Two "
            "hours of stone. yuebing_3 Day 3 Ore Cake Two hours of iron. Collect");
    tell<pb::SseActivityMidAutumn>("day: 3");
    auto& iron = *lord.mutable_resource()->mutable_res(3);
    // The resource is picked by its place in the list, so the test stops here if that place
    // doesn't hold iron, which the third cake gives.
    ASSERT_EQ(iron.type(), pb::SseResource::IRON);
    iron.set_base(iron.full());
    tell(lord.resource());
    pilot.tap("Button");
    picture("cakes_full", "Iron: storage is full");
    pilot.tap(AlertMsg->getConfirm());
    // `iron` refers into the lord's own message, so telling his resources again sends the new
    // amount. With room in the storage, the same tap now leads to the question.
    iron.set_base(iron.full() / 2);
    tell(lord.resource());
    pilot.wait(1);
    pilot.tap("Button");
    picture("cakes_question", "Eat the Ore Cake? It goes straight into your storage: Iron.");
    pilot.tap(AlertMsg->getConfirm());
    // A single request in all shows that the tap with full storage sent nothing.
    EXPECT_EQ(asked("SceActivityMidAutumnTake"), 1);
    tell<pb::SseActivityMidAutumnTake>("id: 10003");
    tell<pb::SseActivityMidAutumn>("day: 3 takes: [10001, 10003]");
    EXPECT_FALSE(midAutumnActivityData->isFlash());
    picture("cakes_tomorrow",
            "Day 3 Ore Cake Two hours of iron. yes Collected yuebing_4 Day 4 Honey Cake Two hours of food. "
            "Tomorrow");
}

}  // namespace
}  // namespace korvalt
