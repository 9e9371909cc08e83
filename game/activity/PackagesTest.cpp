// Activities that sell something for money, or reward players who buy gems.
#include "base/DBCManager.h"
#include "base/Packages.h"
#include "game/activity/ActivitiesManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/BundleSale/GrouponModel.h"
#include "game/activity/DailyMeals/ActDayChargeData.h"
#include "game/activity/GemMarathon/ActGemRunData.h"
#include "game/activity/MonthCard/MonthCardModel.h"
#include "game/activity/VipPacks/ActivityVipBuyData.h"
#include "game/shop/ChargeWindow.h"
#include "game/testing/ActivityTest.h"
#include "state/ChargeData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// In seconds, like the server's clock. The parameter of tellMarathon() has the same name and hides
// it there.
constexpr int day = 86'400;

// The tests play the server: a tell function hands the client a message, as if it had arrived, and
// asked() counts the requests of one kind that the client has sent. picture() compares the words
// on the screen with those expected.
class PackagesTest : public OnAllScreens<ActivityTest> {
protected:
    PackagesTest() : OnAllScreens("packages") {}

    static int now() { return static_cast<int>(ServerTimeData->serverNowTimeS()); }
    // Tells whether the activity with this number in the table is running, which ends early when
    // it has nothing left to offer.
    static bool isListed(int activity) {
        return ActivityData->isRunning(DBCManager->get("Activity", activity));
    }

    void tellVip(int level) {  // as the player sees it
        // The message counts levels from 1, so VIP 2 is sent as 3.
        lord.mutable_vip()->set_level(level + 1);
        tell(lord.vip());
    }
    // Takes the pack bought last; the one after it is then for sale.
    void tellPack(int last) {
        pb::SseActivityVipPay pack;
        pack.set_lastpay(last);
        tell(pack);
    }
    // Both are times in seconds: when gems were last taken, and when the card ends. Two zeros mean
    // that there is no card.
    void tellCard(int taken, int end) {
        pb::SsePreferentCard card;
        card.set_taketime(taken);
        card.set_endtime(end);
        tell(card);
    }
    // Takes the ids of the bundles bought so far, and whether the gift for all of them is taken.
    void tellBundles(std::vector<int> bought, bool taken = false) {
        pb::SseActivitySuperGroupBuy sale;
        sale.mutable_shoppingcar()->Assign(bought.begin(), bought.end());
        sale.set_take(taken);
        tell(sale);
    }
    // Takes the id of the one meal that is ready, or 0 for none.
    void tellMeal(int meal) {
        pb::SseActivityDayFirstPayLoad offer;
        offer.set_id(meal);
        tell(offer);
    }
    // Takes the gems bought on each day of the race. Its days count from 0, so day 1 is the
    // second.
    void tellMarathon(std::vector<int> gems, int day, bool isOver = false) {
        pb::SseActivityGemMarathonLoad marathon;
        marathon.mutable_gem()->Assign(gems.begin(), gems.end());
        marathon.set_day(day);
        marathon.set_bover(isOver);
        tell(marathon);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, PackagesTest, allScreens(), screenName);

// Leads a player of VIP 2 to the pack for VIP 3, then to the last pack and past it.
TEST_P(PackagesTest, SellAPackForEachVipLevel) {
    tellVip(2);
    tellPack(vipPacks + 2);
    openWindow("ActivityVipBuyWindow");
    picture("vip",
            "vip_3 Pack for VIP 3 Worth gem_small 1160 gem Gems x150 item_40001 Skill Medal x60 … Buy $18");
    // His level is one too low, so the tap brings a message and no payment check is sent.
    pilot.tap("TextButton");
    picture("vip_too_low", "This pack is for VIP 3 and above");
    EXPECT_EQ(asked("SceClientUserPayCheck"), 0);
    tellVip(3);
    // The new level opens a window of its own on top, which has to be closed before the button
    // below can be tapped again.
    pilot.wait(0.5f);
    pilot.tap("btnClose");  // the window about his new VIP level
    pilot.wait(1);
    pilot.tap("TextButton");
    EXPECT_EQ(asked("SceClientUserPayCheck"), 1);
    // The message that another pack was bought last also confirms the purchase. The picture shows
    // the contents of the pack for VIP 3, 150 gems and 60 medals. One pack is still for sale after
    // this, so the activity stays listed.
    tellPack(vipPacks + 13);
    picture("vip_last", "This is yours now: gem x150 Gems item_40001 x60 Skill Medal");
    EXPECT_TRUE(isListed(5));
    // With the last pack sold, the window closes by itself and the activity leaves the list.
    tellPack(vipPacks + 14);
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<BaseWindow>()) << "nothing is left to sell";
    EXPECT_FALSE(isListed(5));
    // Opening it by name must not leave an empty window behind.
    openWindow("ActivityVipBuyWindow");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<BaseWindow>());
}

TEST_P(PackagesTest, AMonthCardBringsGemsEachDay) {
    // The cases are no card, one that ended a second ago, a last day, a second day that has just
    // begun, and gems already taken today. In the fourth, a day and 30 seconds round up to 2 days.
    const struct {
        int taken, end, days;
        bool canTake;
    } cases[] = {{0, 0, 0, false},
                 {0, now() - 1, 0, false},
                 {0, now() + day, 1, true},
                 {now() - day, now() + day + 30, 2, true},
                 {now(), now() + day, 1, false}};
    for (const auto& c : cases) {
        tellCard(c.taken, c.end);
        EXPECT_EQ(MonthCardModel->daysLeft(), c.days);
        EXPECT_EQ(MonthCardModel->canTake(), c.canTake);
    }
    tellCard(0, 0);
    const auto& window = *openWindow("MonthCard");
    picture("card_none", "100 gems every day for 30 days and 250 more at once … $25 Buy Month Card");
    tellCard(0, now() + 30 * day);
    picture("card_ready", "100 gems for today Collect … Days left: 30 $25 Buy one more");
    EXPECT_TRUE(ActivitiesManager->isFlash());
    pilot.tap("btnTake");
    // The tap has sent an order that isn't answered yet, so a second one is refused.
    EXPECT_FALSE(MonthCardModel->take()) << "one at a time";
    // The server tells the new state of the card instead of answering the order, and that alone
    // has to turn the button into the mark.
    tellCard(now(), now() + 30 * day);
    picture("card_taken", "100 gems for today yes Collected");
    EXPECT_FALSE(ActivitiesManager->isFlash());
    pilot.tap("btnBuy");
    picture("card_again", "It costs $25 and lasts 30 days.");
    pilot.tap("quxiao");
    // Only the clock moves here and no message comes. The days fall from 30 to 29, which the
    // window notices at its check once a second, hence the wait of 1.5 seconds.
    ServerTimeData->reset(now() + day);
    pilot.wait(1.5f);
    EXPECT_TRUE(window.get("btnTake").visible()) << "midnight has passed";
}

TEST_P(PackagesTest, WhoBuysAllBundlesGetsAGift) {
    beOnDay(12);
    // The first and third of three bundles are bought, so the second is left and the gift isn't
    // ready.
    tellBundles({firstBundle, firstBundle + 2});
    openWindow("Groupon");
    picture(
        "bundles",
        "Bought: 2/3 … Not yet Bundle of the Builder 30% off item_15001 x3 gaoxiaofamu x1 "
        "gaoxiaokaicai x1 Bought Bundle of the Captain 40% off item_15002 x4 tilidan x8 item_12012 x6 $18");
    EXPECT_FALSE(GrouponModel->gift() == Goal::Ready);
    pilot.tap("btnDraw");
    EXPECT_EQ(asked("SceClientUserPayCheck"), 1);
    // The third id completes the set. The picture shows what was in the bundle just bought, before
    // the window itself is looked at again.
    tellBundles({firstBundle, firstBundle + 1, firstBundle + 2});
    picture("bundles_bought", "item_15002 x4 Drillmaster's Hourglass");
    pilot.tap("sec_fuchuang_renwujiangli");
    pilot.wait(0.5f);
    picture("bundles_all", "Bought: 3/3 … Collect");
    pilot.tap("btnGetReward");
    EXPECT_EQ(asked("SceActivitySuperGroupBuyTake"), 1);
    // The answer only says that the request went well; the message after it carries the state in
    // which the gift is taken.
    tell<pb::SseActivitySuperGroupBuyTake>("result: 0");
    tellBundles({firstBundle, firstBundle + 1, firstBundle + 2}, true);
    picture("bundles_gift");
    EXPECT_EQ(GrouponModel->gift(), Goal::Taken);
}

// Several payments can be ordered before the server tells of any. The gems added to the total and
// the last pack are all that the client learns, and from them it has to find out which orders went
// through.
TEST_P(PackagesTest, TheirContentsAreShownHoweverManyComeAtOnce) {
    constexpr int smallBag = 10001, largeBag = 10002, treasury = 10005, vipPack = vipPacks + 1;
    constexpr int doubleTreasury = 20005;
    // Two small bags add 100 gems, so one counts 50. In the first case 200 then leave 150 for the
    // large bag, whose contents are 160, and 50 + 160 make the expected 210. The treasury counts
    // 1500 in the second case, so it can't be part of the 200.
    const struct {
        const char* name;
        std::vector<int> ordered;
        int gems, lastPack;
        const char* words;
    } cases[] = {
        {"two_and_one_cancelled", {treasury, smallBag, largeBag}, 200, 0, "gem x210 Gems"},
        {"first_cancelled", {doubleTreasury, treasury}, 1500, 0, "gem x1850 Gems"},
        {"twice_the_same", {smallBag, smallBag}, 100, 0, "gem x100 Gems"},
        {"with_a_pack", {smallBag, vipPack}, 100, vipPack, "gem x100 Gems item_40001 x20 Skill Medal"},
    };
    for (const auto& [name, ordered, gems, lastPack, words] : cases) {
        for (const int id : ordered) PlatformManager->ordered.emit(payPackage(DBCManager->get("Pay", id)));
        // The total grows from case to case, as the player stays the same; setting it to gems
        // would lose the earlier purchases.
        lord.mutable_vip()->set_totalbuy(lord.vip().totalbuy() + gems);
        tell(lord.vip());
        tellPack(lastPack);
        picture(name, words);
        // Windows left open would put their words into the next picture.
        DialogManager->closeAll(true);
    }
}

TEST_P(PackagesTest, GemsOfTodayPayForOneMeal) {
    // Lists the goals of all meals in the order of the table, so that one comparison covers them.
    const auto goals = [] {
        std::vector<Goal> goals;
        for (const Row meal : DBCManager->getAll("EveryFirstPay"))
            goals.push_back(ActDayChargeData->goal(meal));
        return goals;
    };
    using enum Goal;
    beOnDay(3);
    tellMeal(10001);
    EXPECT_TRUE(ActivitiesManager->isFlash());
    // The second message replaces the first: meal 10001 is no longer ready, although it was a
    // moment ago.
    tellMeal(10002);
    EXPECT_EQ(goals(), (std::vector{Ahead, Ready, Ahead})) << "only the last one that was told";
    openWindow("ActDayChargeWindow");
    picture("meals",
            "Buy today: gem_small 50 Better below shiwu_2 Roast Chicken Buy today: gem_small 300 Collect "
            "shiwu_3 The Whole Table Buy today: gem_small 1000 Not yet");
    pilot.tap("btnGetReward");
    EXPECT_EQ(asked("SceActivityDayFirstPayTake"), 1);
    // The answer names the meal that was taken. The 0 that follows says that no other is ready,
    // and the taken one must still be remembered.
    tell<pb::SseActivityDayFirstPayTake>("id: 10002");
    tellMeal(0);
    picture(
        "meals_taken",
        "gem_small 50 One a day shiwu_2 Roast Chicken Buy today: gem_small 300 yes Collected … +10 energy");
    EXPECT_EQ(goals(), (std::vector{Ahead, Taken, Ahead}));
    EXPECT_FALSE(ActivitiesManager->isFlash());
    // No message comes with the new day; the clock alone has to clear the meal that was taken.
    ServerTimeData->reset(now() + day);
    EXPECT_EQ(goals(), (std::vector{Ahead, Ahead, Ahead})) << "a new day";
}

// Follows the race through its states: a day that is bought, one that is missed, one that is yet
// to come, and the end with and without a win.
TEST_P(PackagesTest, ThreeDaysToBuyGemsOn) {
    beOnDay(34);
    EXPECT_TRUE(ActGemRunData->isFlash());
    tellMarathon({120, 0, 0}, 1);
    const auto& window = *openWindow("ActGemRunWindow");
    // Opening the window is enough to stop the flashing; nothing has to be bought.
    EXPECT_FALSE(ActGemRunData->isFlash()) << "seen today";
    picture("marathon",
            "First day gem_small 120 Bought (grey) Second day Get gems Third day Get gems (grey)");
    // Buying on the second day doesn't open the third, which stays grey until its own day.
    tellMarathon({120, 300, 0}, 1);
    picture("marathon_done", "Second day gem_small 300 Bought (grey) Third day Get gems (grey)");
    // The race has moved on to its third day without a purchase on the second, so that one is
    // missed while the third can still be bought.
    tellMarathon({120, 0, 0}, 2);
    picture("marathon_missed", "Second day Missed Get gems (grey) Third day Get gems Gifts");
    tellMarathon({0, 0, 0}, 1, true);
    picture("marathon_lost", "The race is over. First day Missed");
    EXPECT_EQ(window.textOf("biaoqian/lblPrice"), phrase("KV_GEM_RUN_9"));
    // The tap throws because there is no button left that could be tapped.
    EXPECT_ANY_THROW(pilot.tap("btnDraw")) << "nothing is left to win";
    beOnDay(36);
    tellMarathon({120, 300, 15'000}, 2, true);
    // The window is opened afresh, so the picture shows how it starts when the race is already
    // over.
    DialogManager->closeAll(true);
    openWindow("ActGemRunWindow");
    picture("marathon_over", "Second day gem_small 300 Over (grey) Third day gem_small 15,000 Over (grey)");
    // In most of Europe the clocks go forward on 31 March 2024, the day after this end. The end is
    // compared to the second, so an hour gained or lost on the way would show.
    ServerTimeData->reset(parseTime("2024/03/27"));
    beOnDay(33);
    EXPECT_EQ(ActGemRunData->end(), parseTime("2024/03/30")) << "before the clocks are changed";
}

}  // namespace
}  // namespace korvalt
