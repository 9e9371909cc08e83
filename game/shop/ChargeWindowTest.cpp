/*
 * Plays purchases and VIP changes by sending server messages, then checks what the charge and VIP
 * windows tell the player. The fixture keeps the VIP state in the lord message, so each tellVip()
 * replaces both the level and the total bought. The game learns that a payment has come from a
 * rise in that total, which is why the steps of SellsGems build on each other and can't be
 * reordered.
 */
#include "game/shop/ChargeWindow.h"

#include "engine/ProgressBar.h"
#include "game/reward/LoginRewardWindow.h"
#include "game/reward/TaskCompleteWindow.h"
#include "game/shop/VIPWindow.h"
#include "game/testing/LordTest.h"
#include "net/PlatformManager.h"
#include "state/ChargeData.h"

namespace korvalt {
namespace {

class ChargeWindowTest : public OnAllScreens<LordTest> {
protected:
    // Level 4 from the server shows as VIP 3. With 800 gems bought of the 1000 that the next level
    // takes, 200 are missing and the bar stands at 80 percent.
    ChargeWindowTest() : OnAllScreens("gems") { tellVip(4, 800); }

    // VIP levels as the server counts them, one above those that players see.
    void tellVip(int level, int bought) {
        lord.mutable_vip()->set_level(level);
        lord.mutable_vip()->set_totalbuy(bought);
        tell(lord.vip());
    }
    void tellBought(const std::vector<int>& packages) {
        pb::SseActivityLimitPay bought;
        bought.mutable_payhistory()->Assign(packages.begin(), packages.end());
        server.send(bought);
    }
};

TEST_P(ChargeWindowTest, SellsGems) {
    auto& window = open<ChargeWindow>();
    picture("first",
            "liaotian_vip3 Buy 200 more gems to be VIP\u00a04. … Treasury of Gems gem_small 1500 + 1500 free "
            "First time $150 dabaoshixiang Large Box of Gems gem_small 600 + 600 free First time $60");
    pilot.tap(&window.get("d_chongzhiItem/btnBuy"));
    EXPECT_THAT(server.heard, testing::Contains("SceClientUserPayCheck"));
    // The total is the same 800 as before, so nothing has been paid yet and no window may open.
    tellVip(4, 800);
    EXPECT_FALSE(DialogManager->find<TaskCompleteWindow>()) << "the store hasn't confirmed the payment yet";
    // The total rises by 2300 - 800 = 1500, and the first-time bonus adds 1500 more, which makes
    // the 3000 in the picture.
    tellVip(4, 2300);
    picture("came", "gem x3000 Gems");
    // The same total a second time is no new purchase, so once the window is closed it must stay
    // closed.
    tellVip(4, 2300);
    pilot.tap("sec_fuchuang_renwujiangli");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<TaskCompleteWindow>()) << "told once";

    // The player may open the store for several packages and pay for only one of them.
    for (const int id : {20002, 30003, 20005})
        PlatformManager->serverCharge(payPackage(DBCManager->get("Pay", id)));
    // The rise is 2450 - 2300 = 150, and the prize shows twice that, 300. The rise tells which of
    // the three requested packages was paid for.
    tellVip(4, 2450);
    pilot.wait(0.1f);
    EXPECT_EQ(DialogManager->find<TaskCompleteWindow>()->textOf("icon1/textField"), "x300");
    DialogManager->closeAll();
    pb::SseActivityVipPay pack;
    // A pack is confirmed by its own message, which names its id, and not by a rise in the total.
    pack.set_lastpay(30003);
    server.send(pack);
    pilot.wait(1);
    picture("pack_came", "gem x150 Gems item_40001 x60 Skill Medal");
    EXPECT_EQ(DialogManager->find<TaskCompleteWindow>()->textOf("icon5/textField"), "x6");
    DialogManager->closeAll();
    open<ChargeWindow>();

    pb::SseActivityFirstPay rewarded;
    rewarded.set_status(1);
    server.send(rewarded);
    picture("gift_waits", "A gift waits for you");
    pilot.tap("btnGift");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("topPanel/btnGetReward"));
    DialogManager->find<LoginRewardWindow>()->close();
    pilot.wait(0.5f);

    // Once these packages are in the history the first-time bonus ends: the one with 1500 gems now
    // gives 350 free instead of 1500, and the mark for limited offers goes.
    tellBought({20001, 20002, 20003, 20004, 20005});
    rewarded.set_status(2);
    rewarded.set_rewardid(20004);
    server.send(rewarded);
    picture(
        "later",
        "Waits for you at VIP 4: gem x80 item_40001 x40 … gem_small 1500 + 350 free Good value $150 (grey) … "
        "gem_small 600 + 90 free $60 … gem_small 50 $5");
    EXPECT_FALSE(pilot.sees("d_chongzhiItem/limited"));
    pilot.tap("icon2");
    picture("reward", "Skill Medal Number: 40");
}

TEST_P(ChargeWindowTest, TellsWhatVipBrings) {
    auto& vip = open<VIPWindow>();
    picture("vip",
            "level 3 Buy 200 more gems to be VIP\u00a04. 80% 800/1000 Get gems Your level liaotian_vip3 yes "
            "Builders: up to 4 yes Waiting research: 1 yes Waiting training: 2 … Energy purchases a day: 4 … "
            "liaotian_vip4 … Energy purchases a day: 5");
    EXPECT_EQ(vip.textOf("total"), "800/1000");
    EXPECT_FLOAT_EQ(vip.get<engine::ProgressBar>("bar").percent(), 80);
    // The server's 6 shows as VIP 5, and the panel opens by itself because the level has risen.
    tellVip(6, 1600);
    picture("risen", "liaotian_vip5 yes Builders: up to 5");
    EXPECT_EQ(vip.textOf("LabelAtlas_viplv"), "5");
    pilot.tap("btnClose");
    // The server's 15 is VIP 14, the highest level. There is no next level to count towards, so
    // the total is hidden.
    tellVip(15, 20'000);
    picture("top_risen", "liaotian_vip14 yes Builders: up to 7");
    pilot.tap("btnClose");
    picture("top", "level 14 You have the highest VIP level,");
    EXPECT_FALSE(pilot.sees("total"));
    pilot.wait(0.5f);
    pilot.tap("chongzhi");
    picture("top_gems", "liaotian_vip14 You have the highest VIP level.");
    // The button opens the gem shop and closes the VIP window, so the two don't pile up.
    EXPECT_FALSE(DialogManager->find<VIPWindow>());
    EXPECT_TRUE(DialogManager->find<ChargeWindow>());
}

INSTANTIATE_TEST_SUITE_P(Screens, ChargeWindowTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
