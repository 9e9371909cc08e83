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
    picture("first");
    pilot.tap(&window.get("d_chongzhiItem/btnBuy"));
    EXPECT_THAT(server.heard, testing::Contains("SceClientUserPayCheck"));
    tellVip(4, 800);
    EXPECT_FALSE(DialogManager->find<TaskCompleteWindow>()) << "the store hasn't confirmed the payment yet";
    tellVip(4, 2300);
    picture("came");
    tellVip(4, 2300);
    pilot.tap("sec_fuchuang_renwujiangli");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<TaskCompleteWindow>()) << "told once";

    // The player may open the store for several packages and pay for only one of them.
    for (const int id : {20002, 30003, 20005})
        PlatformManager->serverCharge(payPackage(DBCManager->get("Pay", id)));
    tellVip(4, 2450);
    pilot.wait(0.1f);
    EXPECT_EQ(DialogManager->find<TaskCompleteWindow>()->textOf("icon1/textField"), "x300");
    DialogManager->closeAll();
    pb::SseActivityVipPay pack;
    pack.set_lastpay(30003);
    server.send(pack);
    pilot.wait(1);
    picture("pack_came");
    EXPECT_EQ(DialogManager->find<TaskCompleteWindow>()->textOf("icon5/textField"), "x6");
    DialogManager->closeAll();
    open<ChargeWindow>();

    pb::SseActivityFirstPay rewarded;
    rewarded.set_status(1);
    server.send(rewarded);
    picture("gift_waits");
    pilot.tap("btnGift");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("topPanel/btnGetReward"));
    DialogManager->find<LoginRewardWindow>()->close();
    pilot.wait(0.5f);

    tellBought({20001, 20002, 20003, 20004, 20005});
    rewarded.set_status(2);
    rewarded.set_rewardid(20004);
    server.send(rewarded);
    picture("later");
    EXPECT_FALSE(pilot.sees("d_chongzhiItem/limited"));
    pilot.tap("icon2");
    picture("reward");
}

TEST_P(ChargeWindowTest, TellsWhatVipBrings) {
    auto& vip = open<VIPWindow>();
    picture("vip");
    EXPECT_EQ(vip.textOf("total"), "800/1000");
    EXPECT_FLOAT_EQ(vip.get<engine::ProgressBar>("bar").percent(), 80);
    tellVip(6, 1600);
    picture("risen");
    EXPECT_EQ(vip.textOf("LabelAtlas_viplv"), "5");
    pilot.tap("btnClose");
    tellVip(15, 20'000);
    picture("top_risen");
    pilot.tap("btnClose");
    picture("top");
    EXPECT_FALSE(pilot.sees("total"));
    pilot.wait(0.5f);
    pilot.tap("chongzhi");
    picture("top_gems");
    EXPECT_FALSE(DialogManager->find<VIPWindow>());
    EXPECT_TRUE(DialogManager->find<ChargeWindow>());
}

INSTANTIATE_TEST_SUITE_P(Screens, ChargeWindowTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
