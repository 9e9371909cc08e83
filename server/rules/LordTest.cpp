/*
 * Sends requests as a new lord and checks refusals, costs and daily limits, with gems, medals and
 * levels set by hand where a rule needs them.
 */
#include "server/rules/Lord.h"

#include "base/ItemId.h"
#include "server/rules/Items.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using LordTest = RulesTest;

TEST_F(LordTest, EnergyIsBoughtSoOftenADay) {
    player.mutable_user()->set_gem(1000);
    player.mutable_energy()->set_energy(5);
    // One second beyond a full step, to see that filling up keeps the remainder.
    pass(1801);
    EXPECT_EQ(ask(pb::SceEnergyFill()), none);
    EXPECT_EQ(player.energy().energy(), 16);
    EXPECT_EQ(player.now() - player.energy().updatetime(), 1) << "the next one is under way";
    EXPECT_EQ(ask(pb::SceEnergyFill()), Refusal::Vip);
    EXPECT_EQ(player.user().gem(), 990);
    // The new date clears the fill count and pays one day of prestige.
    passDays(1);
    EXPECT_EQ(ask(pb::SceEnergyFill()), none);
    EXPECT_EQ(player.user().honor(), 10) << "what the title brings a day";
}

TEST_F(LordTest, OneAwardADay) {
    pb::SceAward award;
    award.set_propindex(20001);
    EXPECT_EQ(ask(award), none);
    EXPECT_EQ(player.user().honorlevel(), 2);
    EXPECT_EQ(ask(award), Refusal::Impossible);
    passDays(1);
    EXPECT_EQ(ask(award), none);
    award.set_propindex(14001);
    EXPECT_EQ(ask(award), Refusal::Impossible);
}

TEST_F(LordTest, SkillsCostMedals) {
    pb::SceSkillUpgrade upgrade;
    upgrade.set_id(1);
    EXPECT_EQ(ask(upgrade), Refusal::Impossible);
    giveItem(player, ItemId::SkillMedal, 10);
    EXPECT_EQ(ask(upgrade), none);
    EXPECT_EQ(ask(upgrade), Refusal::Level);
    player.mutable_user()->set_level(10);
    EXPECT_EQ(ask(upgrade), none);
    // Two steps cost 3 medals together, and the reset gives all of them back.
    EXPECT_EQ(count(player.prop().prop(), ItemId::SkillMedal), 7);
    EXPECT_EQ(ask(pb::SceSkillReset()), none);
    EXPECT_EQ(count(player.prop().prop(), ItemId::SkillMedal), 10);

    // Starts one step below the top. Level and medals are ample, since a lack of medals is refused
    // as Impossible too and would hide the reason tested.
    player.mutable_skill()->mutable_skill(0)->set_level(99);
    player.mutable_user()->set_level(200);
    giveItem(player, ItemId::SkillMedal, 200);
    EXPECT_EQ(ask(upgrade), none);
    EXPECT_EQ(ask(upgrade), Refusal::Impossible) << "the last level";
}

TEST_F(LordTest, TheGuideEndsWithOneGift) {
    EXPECT_EQ(ask(pb::SceGuideComplete()), none);
    // The second request is accepted but adds nothing: 50 gems from the start and 50 from the
    // guide make 100.
    EXPECT_EQ(ask(pb::SceGuideComplete()), none);
    EXPECT_EQ(player.user().gem(), 100);
    EXPECT_EQ(count(player.prop().prop(), 50001), 2);
}

}  // namespace
}  // namespace korvalt::server
