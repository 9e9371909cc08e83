/*
 * Drives the reward window as both the player and the server: helpers tell it the server's state,
 * pilot taps its buttons, `asked` counts the requests that went out, and `picture` compares the
 * texts on the screen. A test gives the server's answers itself, which lets it check in between
 * that a button is blocked. State is also changed while the window is open, to see that the window
 * follows. Other tests check gift dialogs that open without that window.
 */
#include "game/reward/LoginRewardWindow.h"

#include "base/ServerTimeData.h"
#include "game/reward/MorrowReward.h"
#include "game/reward/NewhandGift.h"
#include "game/reward/OpenedChest.h"
#include "game/reward/PrizeList.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

class LoginRewardWindowTest : public OnAllScreens<LordTest> {
protected:
    LoginRewardWindowTest() : OnAllScreens("gifts") {}

    // How many days in a row the player has come, and whether he has taken all of today's gifts.
    void tellDays(int days, bool taken) {
        // The three dates below decide what is still free today. With `taken` they equal today's
        // date, otherwise they are one less, as if the last gifts came earlier.
        const int date = ServerTimeData->dateNow() - (taken ? 0 : 1);
        pb::SseLottery state;
        state.set_unbreaklogin(days);
        state.set_lastdailyrewarddate(date);
        state.set_lastfreelotterydate(date);
        state.set_superlotterydate(date);
        // Five counts as used up only together with today's date: ChestsTellWhatTheyHold finds the
        // third chest blocked with it, and 5 left today with the earlier date.
        state.set_superlotterycount(5);
        tell(state);
        pilot.wait(0.1f);
    }
    // Status 0 means that nothing was bought yet, 1 that the first gift can be taken, 2 that VIP
    // gifts follow. In the last case 20005 stands for VIP 5 and 20006 for VIP 6.
    void tellPurchases(int status, int reward) {
        pb::SseActivityFirstPay state;
        state.set_status(status);
        state.set_rewardid(reward);
        tell(state);
        pilot.wait(0.1f);
    }
    // Result 0 grants the request and 200 refuses it. The prize is passed only for a chest.
    void answer(pb::SceTakeLottery::Type type, int result, int prize = 0) {
        pb::SseTakeLottery answer;
        answer.set_type(type);
        answer.set_result(result);
        answer.set_rewardid(prize);
        tell(answer);
        pilot.wait(0.1f);
    }
    // A hidden button may still be enabled, so both are asked.
    static bool works(const ListRow& row, const char* button) {
        const Widget& widget = row.get(button);
        return widget.visible() && widget.enabled();
    }
};

TEST_P(LoginRewardWindowTest, DaysFollowWhatTheServerTells) {
    tellDays(2, false);
    auto& window = open<LoginRewardWindow>();
    picture("days",
            "Day 1 zhaomuka_1 x1 food x10K wood x10K yes Collected Day 2 gem x15 dijijingyandan x5 Collect … "
            "Day 3 zhaomuka_2 x1 stone x10K iron x10K Day 4");
    // Opening the window asks for the state once, through openedCallback.
    EXPECT_EQ(asked("SceLotterySync"), 1);
    const List<Row> days(window.view("ScrollView"), "haoli_denglu_0");
    EXPECT_TRUE(works(days.row(2), "btnGetReward"));
    EXPECT_FALSE(works(days.row(3), "btnGetReward"));

    // After midnight the next day's gift can be taken.
    tellDays(3, false);
    EXPECT_FALSE(works(days.row(2), "btnGetReward"));
    // The tap blocks the button until an answer comes, so a second tap can't send a second
    // request. Result 200 frees it for another try.
    pilot.tap(&days.row(3).get("btnGetReward"));
    EXPECT_EQ(asked("SceTakeLottery"), 1);
    EXPECT_FALSE(works(days.row(3), "btnGetReward"));
    answer(pb::SceTakeLottery::DailyLogin, 200);
    EXPECT_TRUE(works(days.row(3), "btnGetReward")) << "refused";

    pilot.tap(&days.row(3).get("btnGetReward"));
    answer(pb::SceTakeLottery::DailyLogin, 0);
    tellDays(3, true);
    picture("days_taken", "Today's gift is yours.");
    EXPECT_FALSE(works(days.row(3), "btnGetReward"));
    EXPECT_TRUE(days.row(4).get("mingtian").visible());
    pilot.wait(0.5f);
    pilot.tap("queding");
}

TEST_P(LoginRewardWindowTest, ChestsTellWhatTheyHold) {
    tellDays(1, true);
    auto& window = open<LoginRewardWindow>();
    pilot.wait(0.5f);
    const List<DailyChest> chests(window.view("itemsPanel"), "DailyLoginItem");
    const auto draw = [&](int chest) { return &chests.row(chest).get("btnDraw"); };
    EXPECT_FALSE(works(chests.row(1), "btnDraw"));
    EXPECT_FALSE(works(chests.row(3), "btnDraw"));
    tellDays(1, false);
    picture(
        "chests",
        "Free Chest 1 left today … dijijingyandan yuandunqibing Open … huodong_shouchong x88 gongchengpao "
        "Open gem_small 50 Soldiers' Chest 5 left today … huangjiahuopao x40 Open gem_small 100");

    pilot.tap(&chests.row(2).get("icon4"));
    picture("soldiers", "gongchengpao x60 huajiasheshou x40");
    EXPECT_TRUE(DialogManager->find<PrizeList>());
    // This point lies beside the list, where a tap closes it.
    pilot.tap(engine::Vec2{320, 20});
    pilot.wait(0.5f);
    pilot.tap(&chests.row(1).get("icon3"));
    picture("one_thing", "Short Lesson Number: 3");
    pilot.tap(engine::Vec2{320, 20});
    pilot.wait(0.5f);

    pilot.tap(draw(2));
    pilot.wait(1);
    // A question is open by now, so the second tap goes to the button's place on the screen, not
    // to the button itself.
    pilot.tap(draw(2)->screenFrame().centre());
    picture("price", "It takes 50 of your gems.");
    EXPECT_EQ(asked("SceTakeLottery"), 0) << "a single or double tap by mistake spends no gems";
    pilot.tap("queding");
    EXPECT_EQ(asked("SceTakeLottery"), 1);
    EXPECT_FALSE(works(chests.row(2), "btnDraw"));
    answer(pb::SceTakeLottery::BigGemLottery, 0, 10077);
    EXPECT_TRUE(DialogManager->find<OpenedChest>());
    // The prize sets off only after the chest's first animation and another half second, and the
    // words appear with it.
    pilot.wait(3);
    picture("prize", "gongchengpao x60 You've found something! Catapult x60");
    EXPECT_TRUE(works(chests.row(2), "btnDraw")) << "this chest has no daily limit";
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<OpenedChest>());

    // One level below the limit of 20, the tap brings a message and the count of requests stays at
    // 1.
    lord.mutable_user()->set_level(19);
    tell(lord.user());
    pilot.wait(0.5f);
    pilot.tap(draw(3));
    picture("too_early", "This chest opens at lord level 20.");
    EXPECT_EQ(asked("SceTakeLottery"), 1);
}

TEST_P(LoginRewardWindowTest, AChestsPrizesLeaveNoLineBlank) {
    std::vector<Reward> prizes = rewardsOf(DBCManager->get("Chapter", 1100));
    ASSERT_EQ(prizes.size(), 4);
    // Takes the prizes by reference, so the second call measures five of them. Each call opens a
    // new list.
    const auto height = [&] { return open<PrizeList>("Gifts", prizes).get("contentPanel").size().height; };
    const float one = height();
    picture("line_of_prizes", "Gifts One of these may be in the chest.");
    prizes.push_back(prizes.front());
    EXPECT_EQ(height() - one, 108) << "the fifth begins a second line";
}

TEST_P(LoginRewardWindowTest, BuyingGemsBringsARewardAsSoonAsTheyArePaid) {
    tellPurchases(0, 20001);
    auto& window = open<LoginRewardWindow>();
    window.changeTabWithIndex(2);
    picture("first_payment",
            "A gift with your first purchase gem x100 zhaomuka_3 x1 baoxiang_3 x1 zb_30001 x1 Get gems");
    pilot.wait(0.5f);
    const View panel = window.view("topPanel");
    EXPECT_TRUE(panel.get("btnCharge").visible());
    // The open window must follow the message: the button for buying gives way to the one that
    // takes the gift.
    tellPurchases(1, 20001);
    EXPECT_FALSE(panel.get("btnCharge").visible());
    pilot.wait(0.5f);
    pilot.tap(&panel.get("btnGetReward"));
    EXPECT_EQ(asked("SceActivityFirstPayTake"), 1);
    EXPECT_FALSE(panel.get("btnGetReward").enabled());
    tell<pb::SseActivityFirstPayTake>("result: 200");
    EXPECT_TRUE(panel.get("btnGetReward").enabled());

    // The player sees this as VIP 5.
    tellPurchases(2, 20005);
    pilot.wait(0.5f);
    pilot.tap(&panel.get("btnGetReward"));
    EXPECT_EQ(asked("SceActivityVipRewardTake"), 1);
    tell<pb::SseActivityVipRewardTake>("result: 0");
    tellPurchases(2, 20006);
    picture("vip", "A gift for reaching VIP 6 gem x120 item_40001 x60 zhaomuka_3 x3 item_20006 x2");
    pilot.tap(&panel.get("btnCharge"));
    picture("vip_question", "This gift is for VIP 6.");
    pilot.tap("quxiao");
    tellPurchases(2, 20015);
    picture("vip_all", "You have had the gifts of all VIP levels.");
    EXPECT_FALSE(panel.get("btnCharge").visible());
}

TEST_P(LoginRewardWindowTest, TomorrowsGiftIsAnnouncedAndGiven) {
    // No window is opened here, as the message alone brings up the dialog.
    tell<pb::SseNextDayReward>("rewarded: false");
    picture("tomorrow",
            "bing_20002 Swordsman x50 zhaomuka_2 Town Crier x1 … Gems x20 All this is yours if you come back "
            "tomorrow.");
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<MorrowReward>());
    tell<pb::SseNextDayReward>("rewarded: true");
    picture("next_day", "All this is yours now.");
}

TEST_P(LoginRewardWindowTest, TheGuidesGiftStaysUntilItIsAskedFor) {
    showNewcomersGift();
    pilot.wait(2);  // the prizes appear one after the other
    picture("newcomer", "food Food x5000 … gem Gems x50");
    EXPECT_EQ(DialogManager->topDialog()->textOf("icon1/Label_shuliang"), "x5000");
    pilot.tap("icon7");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("TextArea"));
    // The path names the details dialog, because the gift beneath has a mangban of its own, which
    // would send the request.
    pilot.tap("haoli_xiangqing/mangban");
    // Without a connection Send fails and the gift stays open; with one it closes. The failed try
    // isn't counted below.
    for (const bool connected : {false, true}) {
        if (connected) {
            Transport->Connect("localhost", "1", "a");
            server.open();
        } else {
            Transport->Dispose();
        }
        pilot.wait(0.5f);
        pilot.tap("btnClose");
        pilot.wait(0.5f);
        EXPECT_EQ(pilot.sees("btnClose"), !connected);
    }
    EXPECT_EQ(asked("SceGuideComplete"), 1);
}

INSTANTIATE_TEST_SUITE_P(Screens, LoginRewardWindowTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
