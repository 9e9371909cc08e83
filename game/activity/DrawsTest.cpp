/*
 * Plays through the activities with drawn or traded prizes: the reels, the digging, the magic
 * boxes and the fragments of chests. A test tells the client a state as the server would, taps
 * through the window with the pilot, and then checks the pictures, the models and how many
 * requests were sent. The helpers of the fixture build the server's messages. Mostly a test sends
 * the answer to an order first and the new state after it, and waits for the animation before it
 * taps again.
 */
#include "engine/Label.h"
#include "game/activity/ActivitiesManager.h"
#include "game/activity/MagicBoxes/MagicTreasureModel.h"
#include "game/activity/MagicBoxes/MagicTreasureWindow.h"
#include "game/activity/SlotMachine/YoyoModel.h"
#include "game/activity/TreasureDig/FindFortuneModel.h"
#include "game/reward/OpenedChest.h"
#include "game/testing/ActivityTest.h"
#include "ui/ListPanel.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Dig = pb::SceActivityFindFortuneDig;

// Activities in which chance decides what one gets.
class DrawsTest : public OnAllScreens<ActivityTest> {
protected:
    // A new fixture is made for each test, so each one enters the game afresh.
    DrawsTest() : OnAllScreens("draws") { enter(); }

    // The digits of the three days, -1 where nothing was spun.
    void tellReels(int today, std::array<int, 3> digits, bool taken = false) {
        pb::SseActivityGemRock machine;
        // The first day counts as day 1, so day 3 means a start two days ago.
        machine.set_startdate(dateNumber(ServerTimeData->serverNowTimeS() - (today - 1) * 86'400));
        machine.set_first(digits[0]);
        machine.set_second(digits[1]);
        machine.set_third(digits[2]);
        machine.set_btake(taken);
        tell(machine);
    }
    void answerPull(int day, int digit) {
        pb::SseActivityGemRockStart answer;
        answer.set_day(day);
        answer.set_value(digit);
        tell(answer);
    }

    void tellDigs(int free, int atHalfPrice) {
        pb::SseActivityFindFortune digs;
        digs.set_freenum(free);
        // Of a day's 86,400 seconds 6,400 are left, which is 1:46:40. The picture "dig_waits"
        // shows 01:46:36, as the test has waited a little over three seconds by then.
        digs.set_freestarttime(static_cast<int>(ServerTimeData->serverNowTimeS()) - 80'000);
        digs.set_discountnum(atHalfPrice);
        tell(digs);
    }
    void answerDig(int kind, int prizes) {
        pb::SseActivityFindFortuneDig answer;
        answer.set_type(kind);
        constexpr int things[] = {30003, 40001, 30006};
        for (int i = 0; i < prizes; ++i) {
            auto& prize = *answer.add_item();
            // Every fourth prize from the first on is a piece of equipment, the others are
            // resources. Ten prizes have equipment at i = 0, 4 and 8, which uses up the three
            // things; i = 1, 2 and 3 give the resources 2, 3 and 4. More than twelve prizes would
            // read past the end of the array.
            const bool isGood = i % 4 == 0;
            prize.set_type(isGood ? pb::PB_Item::Equipment : pb::PB_Item::Resource);
            prize.set_index(isGood ? things[i / 4] : 1 + i % 4);
            prize.set_num(isGood ? 1 : 500'000);
        }
        tell(answer);
    }
    void tellGems(int gems) {
        // Changes the stored lord and sends his whole user message, so his other values stay as
        // they were.
        lord.mutable_user()->set_gem(gems);
        tell(lord.user());
    }
    void tellBoxes(int magic, int bought) {
        pb::SseActivityVipMagicBox boxes;
        boxes.set_magic(magic);
        boxes.set_buycount(bought);
        tell(boxes);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, DrawsTest, allScreens(), screenName);

TEST_P(DrawsTest, SpinOneReelADay) {
    tellReels(2, {7, -1, -1});
    EXPECT_TRUE(ActivitiesManager->isFlash());
    openWindow("Yoyo");
    EXPECT_FALSE(ActivitiesManager->isFlash()) << "seen today";
    picture("pull", "Day 1 yaoyaole_7 reel_shade Day 2 yaoyaole_wenhao … Turn the crank! … Collect (grey)");
    pilot.tap("Panel_yangan/Button");
    // A tap throws if the button can't be tapped, which is how these tests check that something is
    // locked.
    EXPECT_ANY_THROW(pilot.tap("Panel_yangan/Button")) << "before the server has answered";
    EXPECT_EQ(asked("SceActivityGemRockStart"), 1);
    answerPull(2, 4);
    // The state already holds the new digit while the reel is still turning, so the window has to
    // show the spin before the result.
    tellReels(2, {7, 4, -1});
    pilot.wait(0.5f);
    picture("spinning");
    pilot.wait(8);
    picture("spun", "Day 1 yaoyaole_7 reel_shade Day 2 yaoyaole_4 … The next turn is tomorrow's. (grey)");
    EXPECT_ANY_THROW(pilot.tap("Panel_yangan/Button"));
    // No new state is told here: the third reel must open by the clock alone.
    ServerTimeData->reset(ServerTimeData->serverNowTimeS() + 86'400);
    pilot.wait(1.5f);  // midnight has passed
    pilot.tap("TextButton");
    EXPECT_EQ(asked("SceActivityGemRockTake"), 0) << "one more to pull";
    pilot.tap("Panel_yangan/Button");
    // 0 is a digit like the others. Only -1 means that nothing was spun, so this pull completes
    // the three days.
    answerPull(3, 0);
    tellReels(3, {7, 4, 0});
    EXPECT_ANY_THROW(pilot.tap("TextButton")) << "before the reel has stopped";
    pilot.wait(8);
    pilot.tap("TextButton");
    EXPECT_EQ(asked("SceActivityGemRockTake"), 1);
}

TEST_P(DrawsTest, MissADay) {
    // On day 4 all three days are past, so the -1 of day 2 is a missed turn and no longer one to
    // come.
    tellReels(4, {7, -1, 4});
    openWindow("Yoyo");
    picture("missed", "Day 1 yaoyaole_7 reel_shade Day 2 no Missed reel_shade Day 3 yaoyaole_4");
    tellReels(4, {7, -1, 4}, true);
    picture("taken", "yes Collected");
    EXPECT_ANY_THROW(pilot.tap("TextButton"));
    // With a start four days ago the present lies outside the told span. The empty message after
    // it has no start date and mustn't give a span that holds the present either.
    tellReels(5, {7, -1, 4});
    EXPECT_FALSE(YoyoModel->toldSpan()->has(ServerTimeData->serverNowTimeS()));
    tell(pb::SseActivityGemRock());
    EXPECT_FALSE(YoyoModel->toldSpan()->has(ServerTimeData->serverNowTimeS())) << "nothing is known";
}

TEST_P(DrawsTest, DigOnceAndAgain) {
    beOnDay(8);
    tellGems(300);
    tellDigs(1, 1);
    openWindow("FindFortune");
    picture("dig",
            "Time left: 4d 0h 0m … huangjiawushi x60 bing_30004 x80 item_40001 x20 gem x300 … Free: 1 Dig "
            "Half price: 1 Half price gem_small 100 Dig 10 times gem_small 2000");
    pilot.tap("freeButton");
    EXPECT_ANY_THROW(pilot.tap("oneButton")) << "before the server has answered";
    tell<pb::SseActivityFindFortuneDig>("type: 1 item { type: Energy num: 10 }");
    tellDigs(0, 1);
    pilot.wait(0.3f);
    EXPECT_ANY_THROW(pilot.tap("oneButton")) << "before all has been shown";
    pilot.wait(3);
    EXPECT_FALSE(pilot.sees("zaici")) << "there was one free dig";
    EXPECT_EQ(DialogManager->find<OpenedChest>()->textOf("name"), phrase("KV_Energy") + " x10");
    picture("dig_found", "tilidan x10 You've found something! Energy x10");
    pilot.tap("queding");
    picture("dig_waits", "Free: 0 Dig (grey) 01:46:36 Half price: 1");
    pilot.tap("oneButton");
    agree();
    answerDig(Dig::Gemx1, 1);
    tellDigs(0, 0);
    tellGems(200);
    pilot.wait(3);
    // The half-price dig took 100 of the 300 gems and was the last of its kind, so another costs
    // 200. The window has to ask again instead of digging at once: the count stays at 2, for the
    // free and the half-price dig, until the player agrees.
    pilot.tap("zaici");
    picture("dig_dearer", "It takes 200 of your gems.");
    EXPECT_EQ(asked("SceActivityFindFortuneDig"), 2) << "the price has risen";
    agree();
    pilot.wait(1);
    EXPECT_EQ(asked("SceActivityFindFortuneDig"), 3);
    answerDig(Dig::Gemx1, 0);
    tellDigs(0, 0);
    // One gem short of the full price of 200, so the tap below mustn't send a request.
    tellGems(199);
    pilot.tap("oneButton");  // there was no prize, so no window is in the way
    EXPECT_EQ(asked("SceActivityFindFortuneDig"), 3) << "too few gems";
}

TEST_P(DrawsTest, DigTenTimes) {
    beOnDay(8);
    tellGems(4000);
    tellDigs(0, 0);
    openWindow("FindFortune");
    pilot.wait(0.5f);
    pilot.tap("tenButton");
    agree();
    answerDig(Dig::Gemx10, 10);
    // No new state is told after the answer, since the numbers of free and half-price digs stay at
    // 0. The answer alone has to end the order.
    EXPECT_TRUE(FindFortuneModel->orders.free()) << "the order is done, though only the gems have changed";
    pilot.wait(3);
    picture("ten_flying");
    EXPECT_EQ(pilot.get("night").opacity(), 255) << "nothing shines through between the prizes";
    EXPECT_FALSE(pilot.sees("queding")) << "before the last has come";
    pilot.wait(5);
    picture("ten", "zb_30003 x1 wood x500K stone x500K iron x500K zb_40001 x1");
    // Icons count from 1: icon5 is the prize with i = 4, a piece of equipment, and icon2 is a
    // resource.
    EXPECT_TRUE(pilot.sees("icon5/effect1")) << "a good piece glows";
    EXPECT_FALSE(pilot.sees("icon2/effect1"));
    pilot.tap("zaici");
    agree();
    pilot.wait(1);
    EXPECT_EQ(asked("SceActivityFindFortuneDig"), 2);
    pb::SseActivityFindFortuneDig refused;
    refused.set_result(202);
    // A refusal brings no prizes to show. It must still free the buttons, or the tap on tenButton
    // below would throw.
    tell(refused);
    pilot.wait(0.5f);
    // A message about the refusal may have opened; it is closed so that it doesn't cover the
    // button.
    if (Dialog* box = AlertMsg->openBox()) box->close();
    pilot.wait(0.5f);
    pilot.tap("tenButton");
    agree();
    EXPECT_EQ(asked("SceActivityFindFortuneDig"), 3) << "the buttons still work";
}

TEST_P(DrawsTest, BuyMagicBoxes) {
    beOnDay(18);
    tellGems(1000);
    tellBoxes(50, 0);
    open<MagicTreasureWindow>();
    picture("boxes",
            "Magic points: 50 … gem x150 huangjiaqishi x50 gold x500K baoxiang_3 x1 Your VIP level: VIP 5 "
            "Boxes left today: 15 Open one gem_small 99");
    // Read from the model rather than written as a number, so that the checks below compare with
    // what the window started from.
    const int left = MagicTreasureModel->boxesLeft();
    pilot.tap("bottomPanel/TextButton");
    agree();
    EXPECT_ANY_THROW(pilot.tap("bottomPanel/TextButton")) << "before the server has answered";
    pb::SseActivityVipMagicBoxBuy bought;
    bought.set_rewardid(2);
    // These are the points won with the box, not the new total: 50 and 10 make the 60 that the
    // next state tells.
    bought.set_magic(10);
    tell(bought);
    tellBoxes(60, 1);
    EXPECT_FALSE(pilot.sees("queding")) << "before the box is open";
    pilot.wait(3);
    picture("box_opened", "item_20007 x1 The lid is off! Life Lesson x1 and 10 magic points");
    EXPECT_EQ(pilot.get<engine::Label>("title_Clone").text(), phrase("KV_MAGIC_VAL_ADD", 10));
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(MagicTreasureModel->boxesLeft(), left - 1);
    pilot.tap("bottomPanel/TextButton");
    agree();
    // The answer is used again with its 10 points, now with a reward that the client can't look
    // up. No state follows, so the 70 points in the next picture come from adding 10 to the 60.
    bought.set_rewardid(999);
    tell(bought);
    pilot.wait(3);
    pilot.tap("queding");  // also when the client doesn't know what was in the box
    pilot.wait(0.5f);
    pilot.tap("TextButton_duihuan");
    picture("box_exchange",
            "Magic points: 70 … x300 General Souls 50 points Exchange zhaomuka_3 x1 Royal Letter 120 points "
            "Exchange (grey)");
    EXPECT_ANY_THROW(pilot.tap("Panel2/duihuan")) << "for 120 points";
    pilot.tap("Panel1/duihuan");
    EXPECT_EQ(asked("SceActivityVipMagicBoxExchange"), 1);
    // More boxes are bought than the day allows; the number left must stop at 0 and not fall below
    // it.
    tellBoxes(0, left + 5);
    EXPECT_EQ(MagicTreasureModel->boxesLeft(), 0);
}

TEST_P(DrawsTest, TradeTheFragmentsOfChests) {
    const auto tellFragments = [this](int number) {
        pb::SseActivityLottery fragments;
        fragments.set_fragment(number);
        tell(fragments);
    };
    const auto tapOffer = [this](int number) {
        // Each row has a button of the same name, so the row is looked up by its number first.
        const auto& list = dynamic_cast<ListPanel&>(*pilot.get<Widget>("ScrollView").children().front());
        pilot.tap(&list.row(number).get("duihuan"));
    };
    beOnDay(5);
    tellFragments(0);
    EXPECT_TRUE(ActivitiesManager->isFlash());
    openWindow("ActivitiesLotteryWindow");
    EXPECT_FALSE(ActivitiesManager->isFlash()) << "seen today";
    // One fragment short of the cheapest offer.
    tellFragments(99);
    EXPECT_ANY_THROW(tapOffer(3)) << "for 100";
    tellFragments(200);
    picture("fragments",
            "Luxury Chest 50 fragments … Your fragments: 200 … Royal Letter 300 fragments Exchange (grey) "
            "huangjiaqishi x100 Royal Knight 200 fragments Exchange baoxiang_2");
    EXPECT_ANY_THROW(tapOffer(1)) << "for 300";
    tapOffer(2);
    // 200 fragments would do for the offer at 100, so only the open order can lock this button.
    EXPECT_ANY_THROW(tapOffer(3)) << "before the server has answered";
    EXPECT_EQ(asked("SceActivityLotteryTake"), 1);
    tell(pb::SseActivityLotteryTake());
    tellFragments(0);
    picture("fragments_traded", "Your fragments: 0 … Not a scratch on it.");
}

}  // namespace
}  // namespace korvalt
