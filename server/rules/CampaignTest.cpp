/*
 * Fights campaign points with a set number of archers and checks what victories, defeats and
 * refusals leave behind in the player. A test calls muster to set how many archers are at home,
 * then fight to send some of them out, while claim asks for a chapter's reward. A refused fight
 * shows in the result of its answer, a refused claim in the Refusal that ask returns.
 */
#include "server/Lists.h"
#include "server/rules/Battle.h"
#include "server/rules/Items.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class CampaignTest : public RulesTest {
protected:
    CampaignTest() { pass(0); }

    pb::SseDramaAttack fight(int point, std::vector<std::pair<int, int>> army) {
        pb::SceDramaAttack request;
        request.set_fightpointid(point);
        request.set_general(player.general().general(0).id());
        for (const auto& [soldier, number] : army) {
            auto& slot = *request.add_soilder();
            slot.set_index(soldier);
            slot.set_num(number);
        }
        // A refusal must come back as this type of answer too, with its result set; any other type
        // makes the cast throw std::bad_cast.
        return dynamic_cast<const pb::SseDramaAttack&>(*world.answer(player, request));
    }
    Refusal claim(int chapter) {
        pb::SceDramaReward request;
        request.set_chapterid(chapter);
        return ask(request);
    }
    void muster(int number) {
        // Without this, the new archers would be added to those left over from an earlier fight.
        player.mutable_soilder()->clear_idle();
        add(player.mutable_soilder()->mutable_idle(), archers, number);
    }
    int idle() const { return count(player.soilder().idle(), archers); }

    static constexpr int archers = 10001, first = 110000;
    static constexpr int impossible = static_cast<int>(Refusal::Impossible);
};

TEST_F(CampaignTest, AVictoryCostsEnergyAndSoldiersAndTeachesAndPays) {
    muster(60);
    const Player before = player;
    const auto won = fight(first, {{archers, 30}, {archers, 30}});
    EXPECT_EQ(won.star(), 3);
    EXPECT_EQ(won.battle().attacker().player().uid(), player.uid());
    EXPECT_EQ(won.battle().reward(0).num(), 500);
    EXPECT_EQ(won.battle().addedexp().attackeraddedexp(), 20);
    EXPECT_EQ(player.energy().energy(), before.energy().energy() - 2);
    EXPECT_EQ(player.user().exp(), 10);
    EXPECT_GT(player.general().general(0).level(), 1) << "20 experience";
    EXPECT_EQ(player.resource().res(0).base(), before.resource().res(0).base() + 500);
    int left = 0;
    // All 60 archers went out, so those at home afterwards are just the survivors of both slots.
    for (const auto& slot : won.battle().attacker().soilderover()) left += slot.num();
    EXPECT_LT(left, 60);
    EXPECT_EQ(idle(), left);
    EXPECT_EQ(player.drama().chapter(0).fightpoint(0).star(), 3);

    // 40 archers still win, but with 2 stars, which must not replace the 3 noted before.
    muster(40);
    EXPECT_EQ(fight(first, {{archers, 20}, {archers, 20}}).star(), 2);
    EXPECT_EQ(player.drama().chapter(0).fightpoint(0).star(), 3) << "the best counts";
}

TEST_F(CampaignTest, ADefeatIsNotedAndOpensNothing) {
    muster(10);
    const auto lost = fight(first, {{archers, 10}});
    EXPECT_FALSE(lost.battle().info().attackerwin());
    EXPECT_TRUE(lost.battle().reward().empty());
    EXPECT_EQ(idle(), 0);
    EXPECT_GT(count(player.soilder().hurt(), archers), 0);
    EXPECT_EQ(player.drama().chapter(0).fightpoint(0).star(), 0);
    // With 60 archers at home, a lack of soldiers can't be the reason for the refusal; the first
    // point hasn't been won.
    muster(60);
    EXPECT_EQ(fight(first + 1, {{archers, 30}}).result(), impossible);
}

TEST_F(CampaignTest, OnlyAnArmyThatIsAtHomeFights) {
    muster(40);
    EXPECT_EQ(fight(first, {}).result(), impossible);
    // Each slot alone would fit into the 40 at home, but together they ask for 60.
    EXPECT_EQ(fight(first, {{archers, 30}, {archers, 30}}).result(), impossible) << "more than there are";
    // The sum is 35 and would fit, so it is the negative slot that must be refused.
    EXPECT_EQ(fight(first, {{archers, -5}, {archers, 40}}).result(), impossible);
    EXPECT_EQ(fight(99, {{archers, 30}}).result(), impossible);
    player.mutable_general()->mutable_general(0)->set_marchid(7);
    EXPECT_EQ(fight(first, {{archers, 30}}).result(), impossible);
    player.mutable_general()->mutable_general(0)->set_marchid(0);
    // One too few, since the point costs 2.
    player.mutable_energy()->set_energy(1);
    EXPECT_EQ(fight(first, {{archers, 30}}).result(), static_cast<int>(Refusal::Energy));
    EXPECT_EQ(idle(), 40);
    EXPECT_EQ(player.drama().chapter_size(), 0);
}

TEST_F(CampaignTest, AChapterPaysOnceAndOnlyWhenAllOfItIsWon) {
    auto& chapter = *player.mutable_drama()->add_chapter();
    chapter.set_id(1100);
    for (int i = 0; i < 10; ++i) {
        // Claims before the next point is added, so it is tried with 0 to 9 points won. The tenth
        // comes after the last refusal.
        EXPECT_EQ(claim(1100), Refusal::Impossible) << i;
        auto& point = *chapter.add_fightpoint();
        point.set_id(first + i);
        point.set_star(1);
    }
    const int gems = player.user().gem();
    EXPECT_EQ(claim(1100), none);
    EXPECT_EQ(player.user().gem(), gems + 20);
    EXPECT_EQ(count(player.prop().prop(), 50002), 1);
    EXPECT_EQ(claim(1100), Refusal::Impossible);
    EXPECT_EQ(claim(1101), Refusal::Impossible);
}

}  // namespace
}  // namespace korvalt::server
