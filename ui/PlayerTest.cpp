/*
 * Checks what the player is told when he can or can't pay, with a test player in place of the real
 * state. Each case compares the result of a check with whether a box opened and whether that box
 * offers gems.
 */
#include "ui/Player.h"

#include "ui/AlertMsg.h"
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
    // The cases lie on both sides of each limit: 100 gems, 1000 gold and VIP level 2 are enough,
    // and one more is not.
    player.vip = 2;
    const struct {
        std::function<bool()> check;
        bool enough, offersGems;
    } cases[] = {
        {[] {
             return canPay({Currency::Gem, 100});
         },
         true, false},
        {[] {
             return canPay({Currency::Gem, 101});
         },
         false, true},
        {[] {
             return canPay({Currency::Gold, 1000});
         },
         true, false},
        {[] {
             return canPay({Currency::Gold, 1001});
         },
         false, false},
        {[] { return checkVipLevel(2); }, true, false},
        {[] { return checkVipLevel(3); }, false, true},
    };
    for (const auto& [check, enough, offersGems] : cases) {
        SCOPED_TRACE(testing::Message() << "case " << &enough - &cases[0].enough);
        EXPECT_EQ(check(), enough);
        EXPECT_EQ(AlertMsg->openBox() != nullptr, !enough);
        // Without a box there is nothing to tap.
        if (enough) continue;
        pilot.wait(0.5f);
        EXPECT_EQ(pilot.sees("quxiao"), offersGems);
        pilot.tap("queding");
        // This test has no window that sells gems, and the player is told so.
        EXPECT_EQ(pilot.sees("ImageView"), offersGems);
        // The box has to be gone before the next case, which may expect that none is open.
        pilot.wait(2);
    }
    // 1500 comes from the price asked for and 1000 from the player's state, so this also checks
    // the order of the words' arguments.
    canPay({Currency::Gold, 1500});
    EXPECT_EQ(AlertMsg->openBox()->textOf("message"), "This costs 1500 gold, and you have 1000.");
}

}  // namespace
}  // namespace korvalt
