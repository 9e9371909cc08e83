/*
 * Sends an army from one lord to another and checks what the target sees before and after he pays,
 * and once the army is called back.
 */
#include "server/rules/Lookout.h"

#include "server/testing/WarTest.h"

namespace korvalt::server {
namespace {

class LookoutTest : public WarTest {
protected:
    const auto& enemies() const { return player.march_income().marchincome(); }
    Refusal detect() {
        pb::SceDetectMarchIncome request;
        request.set_uid("2");
        // With nobody coming, an id that isn't in the list must be refused.
        request.set_marchid(enemies().empty() ? "7" : enemies()[0].marchid());
        return ask(request);
    }
};

TEST_F(LookoutTest, WhatComesIsSeenAndForGemsAlsoWithWhom) {
    EXPECT_EQ(detect(), Refusal::Impossible);
    attack(bell, player, {0, 30});
    ASSERT_EQ(enemies().size(), 1);
    EXPECT_EQ(enemies()[0].name(), "Bell");
    EXPECT_EQ(enemies()[0].x(), bell.march().x());
    EXPECT_EQ(enemies()[0].tx(), player.march().x());
    EXPECT_EQ(enemies()[0].soilder(1).num(), 30);
    EXPECT_EQ(enemies()[0].soilder(1).index(), 0);
    EXPECT_GT(enemies()[0].generaltypeid(), 0);

    const int gems = player.user().gem();
    EXPECT_EQ(detect(), none);
    EXPECT_EQ(player.user().gem(), gems - 20) << "two for each level of hers";
    EXPECT_EQ(enemies()[0].soilder(1).index(), archers);
    EXPECT_EQ(detect(), Refusal::Impossible);
    // The list is rebuilt as time passes, and the paid mark must survive it.
    pass(60);
    EXPECT_EQ(enemies()[0].detected(), 1);

    // A march that turns back no longer has a forward state and leaves the list.
    EXPECT_EQ(callBack(bell, out(bell).id()), none);
    EXPECT_EQ(enemies().size(), 0);
}

}  // namespace
}  // namespace korvalt::server
