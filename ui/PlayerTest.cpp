#include "ui/Player.h"

#include "engine/Label.h"
#include "ui/AlertMsg.h"
#include "ui/NewhandGift.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"
#include "ui/testing/TestPlayer.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

class PlayerTest : public UiTest {
protected:
    TestPlayer& player = modules.make<TestPlayer>(Player);
};

TEST_F(PlayerTest, WhoCannotPayIsToldAndMayBuyGems) {
    player.vip = 2;
    const struct {
        std::function<bool()> check;
        bool enough, offersGems;
    } cases[] = {
        {[] { return checkMoneyEnough(Currency::Gem, 100); }, true, false},
        {[] { return checkMoneyEnough(Currency::Gem, 101); }, false, true},
        {[] { return checkMoneyEnough(Currency::Gold, 1000); }, true, false},
        {[] { return checkMoneyEnough(Currency::Gold, 1001); }, false, false},
        {[] { return checkVipLevel(2); }, true, false},
        {[] { return checkVipLevel(3); }, false, true},
    };
    for (const auto& [check, enough, offersGems] : cases) {
        SCOPED_TRACE(testing::Message() << "case " << &enough - &cases[0].enough);
        EXPECT_EQ(check(), enough);
        EXPECT_EQ(AlertMsg->getshowDialogLayer() != nullptr, !enough);
        if (enough) continue;
        pilot.wait(0.5f);
        EXPECT_EQ(pilot.sees("quxiao"), offersGems);
        pilot.tap("queding");
        // The window that sells gems isn't there, and that is said.
        EXPECT_EQ(pilot.sees("ImageView"), offersGems);
        pilot.wait(2);
    }
}

TEST_F(PlayerTest, TheGiftStaysUntilItIsAskedFor) {
    DBCManager->loadAll();
    showNewhandMsg();
    pilot.wait(0.5f);
    EXPECT_EQ(pilot.get<engine::Label>("icon1/Label_shuliang").text(), "x5000");
    pilot.tap("icon7");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("TextArea"));
    pilot.tap("haoli_xiangqing/mangban");
    pilot.wait(0.5f);
    player.connected = false;
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    player.connected = true;
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    EXPECT_FALSE(pilot.sees("btnClose"));
    EXPECT_EQ(player.claims, 1);
}

TEST_F(PlayerTest, RewardsOfARow) {
    const Table table(
        "INT\tSTRING\tSTRING\tINT\tSTRING\tSTRING\tINT\r\nid\tItemType0\tItemIndex0\tItemNum0\tItemType1\t"
        "ItemIndex1\tItemNum1\r\nnotes\r\n1\tResource\tfood\t5\tGem\t\t7\r\n2\tProp\t50001\t2\r\n");
    const auto both = rewardsOf(table.find(1)), one = rewardsOf(table.find(2));
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ(both[1].type, RewardType::Gem);
    EXPECT_EQ(both[1].count, 7);
    ASSERT_EQ(one.size(), 1u);
    EXPECT_EQ(one[0].index, "50001");
    EXPECT_TRUE(rewardsOf(Row()).empty());

    const Table fights(
        "INT\tSTRING\tSTRING\tINT\tSTRING\tSTRING\tINT\tSTRING\tSTRING\tINT\r\nid\tRewardType0\tRewardIndex0"
        "\t"
        "RewardNum0\tRewardType1\tRewardIndex1\tRewardNum1\tRewardType2\tRewardIndex2\tRewardNum2\r\nnotes\r"
        "\n"
        "1\tResource\tfood\t5\t\t\t\tProp\t50001\t2\r\n");
    const auto won = rewardsOf(fights.find(1));
    ASSERT_EQ(won.size(), 2u) << "the place between them is free";
    EXPECT_EQ(won[1].index, "50001");
}

}  // namespace
}  // namespace korvalt
