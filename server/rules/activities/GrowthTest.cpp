/*
 * Checks four things that help new lords: a general for a first recruit, the two ladders of
 * growth, rewards for first deeds, and equipment from guards. The tests set the player's state
 * directly where earning it would take long, then send the same requests as a client or call the
 * rule itself. The kind of refusal matters throughout, since it tells a reward that isn't earned
 * or is already taken from one whose time is over.
 */
#include "protocol/activity.pb.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Alliances.h"
#include "server/rules/activities/FirstGeneral.h"
#include "server/rules/activities/WorldTreasures.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

// What helps new lords to grow.
class GrowthTest : public RulesTest {
protected:
    Refusal takeStep(pb::SceNewUserGrowTake::Type ladder) {
        pb::SceNewUserGrowTake request;
        request.set_type(ladder);
        return ask(request);
    }
    Refusal takeDeed(int id) {
        pb::SceNewUserMissionTake request;
        request.set_id(id);
        return ask(request);
    }
    int gems() const { return player.user().gem(); }
};

TEST_F(GrowthTest, GiveAGeneralForTheFirstRecruitOfTheHighestTier) {
    const auto take = [&] { return ask(pb::SceActivityFirstRecruitHTake()); };
    beOnDay(13);
    player.mutable_user()->set_gem(1000);
    pb::SceGeneralRecruit recruit;
    recruit.set_type(pb::SceGeneralRecruit::Gem);
    recruit.set_position(pb::SceGeneralRecruit::M);
    EXPECT_EQ(ask(recruit), none);
    EXPECT_EQ(take(), Refusal::Impossible) << "not earned yet";
    // Only a recruit at position H earns the general; the one at M before it left the request
    // refused.
    recruit.set_position(pb::SceGeneralRecruit::H);
    EXPECT_EQ(ask(recruit), none);
    // Removes what the paid recruits brought, so that the one general counted below can only be
    // the gift.
    player.mutable_general()->clear_general();
    EXPECT_EQ(take(), none);
    ASSERT_EQ(player.general().general_size(), 1);
    EXPECT_EQ(player.general().general(0).typeid_(), 30003);
    EXPECT_EQ(take(), Refusal::Impossible) << "once";
    // Without this the refusal on the next day could come from the gift's having been taken. Now
    // only the end of the activity can cause it.
    player.mutable_first_general()->set_takeflag(false);
    passDays(1);
    EXPECT_EQ(take(), Refusal::ActivityOver);
}

TEST_F(GrowthTest, ClimbBothLaddersStepByStep) {
    using pb::SceNewUserGrowTake;
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Level), Refusal::Impossible);
    // Level 8 is enough for steps 1 and 2, which leaves the ladder at step 3. The power ladder
    // keeps its own place and still stands at its first step, 11.
    player.mutable_user()->set_level(8);
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Level), none);
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Level), none);
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Level), Refusal::Impossible) << "level 10 comes next";
    EXPECT_EQ(player.growth_plan().levelid(), 3);
    EXPECT_EQ(player.growth_plan().powerid(), 11);
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Power), Refusal::Impossible);
    player.mutable_user()->set_level(100);
    for (int step = 3; step <= 8; ++step) EXPECT_EQ(takeStep(SceNewUserGrowTake::Level), none);
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Level), Refusal::Impossible) << "that was the last one";
    // Lands exactly on the second of expiry, which is already too late, because a step needs a
    // time before it.
    pass(player.growth_plan().expire() - player.now());
    EXPECT_EQ(takeStep(SceNewUserGrowTake::Power), Refusal::ActivityOver);
}

TEST_F(GrowthTest, PayForFirstDeeds) {
    const auto done = [&] {
        // No time goes by here, but the open deeds are read only after this call, so that they
        // reflect what the test has just changed.
        pass(0);
        const auto& open = player.first_deeds().canaward();
        return std::vector<int>(open.begin(), open.end());
    };
    world.attempt([&] { world.find("1"); });
    EXPECT_EQ(done(), std::vector<int>{});

    world.attempt([&] {
        Player& lord = *world.find("1");
        find(lord.mutable_city()->mutable_construction(), pb::SseCity::Castle)->set_level(8);
        add(lord.mutable_soilder()->mutable_called(), 10001, 200);
        add(lord.mutable_soilder()->mutable_called(), 20001, 100);
        lord.mutable_mission()->set_attackresmax(5);
        // One floor short on purpose: deed 7 must stay out of the list below and be refused when
        // it is asked for.
        lord.mutable_tower()->set_toplevel(9);
        lord.set_arena_wins(10);
        auto& chapter = *lord.mutable_drama()->add_chapter();
        chapter.set_id(1100);
        // Ten fights, 110000 to 110009, each won with a single star.
        for (int fight = 110000; fight < 110010; ++fight) {
            auto& point = *chapter.add_fightpoint();
            point.set_id(fight);
            point.set_star(1);
        }
        found(lord, "Pegs");
    });
    EXPECT_EQ(done(), (std::vector{1, 2, 3, 4, 5, 6, 10}));
    const int before = gems();
    EXPECT_EQ(takeDeed(10), none);
    EXPECT_EQ(gems(), before + 80);
    EXPECT_EQ(takeDeed(10), Refusal::Impossible) << "once";
    EXPECT_EQ(takeDeed(7), Refusal::Impossible) << "a floor is missing";
    EXPECT_EQ(done(), (std::vector{1, 2, 3, 4, 5, 6})) << "it isn't counted again";
    // Deed 1 is still open and not taken, so only the time can be the reason for the refusal.
    pass(player.first_deeds().expiretime() - player.now());
    EXPECT_EQ(takeDeed(1), Refusal::ActivityOver);
}

TEST_F(GrowthTest, GuardsLeaveEquipmentWhileTheWeekLasts) {
    const Row point = tables().get("Resource", 1020);
    // Fights a hundred times at the same point and returns how many pieces of quality 2 were among
    // the rewards. The finds are left to chance, so the test below allows a range, not one number.
    const auto found = [&] {
        int found = 0;
        world.attempt([&] {
            for (int fight = 0; fight < 100; ++fight) {
                pb::PB_BattleProfile battle;
                findTreasure(*world.find("1"), point, battle);
                for (const auto& item : battle.reward())
                    found += tables().get("Equipment", item.index()).integer("Quality") == 2;
            }
        });
        return found;
    };
    EXPECT_EQ(found(), 0);
    beOnDay(1);
    const int number = found();
    EXPECT_GT(number, 20);
    EXPECT_LT(number, 60);
    // Each piece reported in a battle must also have reached the player's equipment, which was
    // empty before.
    EXPECT_EQ(player.equipment().equipment_size(), number);
}

}  // namespace
}  // namespace korvalt::server
