/*
 * Sends two allies to the player's city and follows them through arrival, reordering, two attacks
 * by Bell and the way home. The fixture founds the alliance, and ally() adds a lord whose help is
 * refused until he is let in. The test is one long story in which each part builds on the armies
 * that the part before has left.
 */
#include "server/rules/Allies.h"

#include "server/rules/Alliances.h"
#include "server/testing/WarTest.h"

namespace korvalt::server {
namespace {

using pb::SseMarch;

class AlliesTest : public WarTest {
protected:
    AlliesTest() {
        world.attempt([&] { found(player, "Oak"); });
    }
    // Lives beside the player, and belongs to his alliance.
    Player& ally(const std::string& uid, int soldiers) {
        Player& ally = world.admit(uid, 1, uid);
        ally.mutable_user()->set_level(10);
        add(ally.mutable_soilder()->mutable_idle(), archers, soldiers);
        pb::SceMarchHelpDefend request;
        // Takes the request by reference, so the fields set below count for both calls.
        const auto help = [&] { return ask(ally, army(ally, {soldiers}, request)); };
        request.set_uid(player.uid());
        request.set_x(player.march().x());
        request.set_y(player.march().y());
        EXPECT_EQ(help(), Refusal::Impossible) << "they aren't allies yet";
        world.attempt([&] { letIn(changeAllianceOf(player), uid); });
        EXPECT_EQ(help(), none);
        return ally;
    }
};

TEST_F(AlliesTest, FightBeforeTheDefenceInTheOrderOfTheLord) {
    Player &cole = ally("Cole", 40), &dunn = ally("Dunn", 80);
    EXPECT_EQ(player.march_income().marchincome(0).state(), SseMarch::HelpDefendForward);
    // The uid names Cole, who owns the march, but the player asks and brings the gems. Cole
    // arrives without any time going by.
    pb::SceMarchHelpDefendSpeed speed;
    speed.set_uid(cole.uid());
    speed.set_marchid(out(cole).id());
    player.mutable_user()->set_gem(10'000);
    EXPECT_EQ(ask(speed), none);
    EXPECT_EQ(out(cole).state(), SseMarch::HelpDefend);
    pass(10'000);
    ASSERT_EQ(player.march_help().unionhelpmarch_size(), 2);
    EXPECT_EQ(dunn.march_help().selfhelpmarch_size(), 1);

    pb::SceMarchHelpDefendSort sort;
    sort.set_marchid(out(dunn).id());
    sort.set_srcx(dunn.march().x());
    sort.set_srcy(dunn.march().y());
    EXPECT_EQ(ask(sort), none);
    // The list is built anew meanwhile, and Dunn must still come first.
    pass(10);
    EXPECT_EQ(player.march_help().unionhelpmarch(0).srcuid(), "Dunn");

    ask(army<pb::SceMarchDefend>(player, {10}));
    // Bell's 60 meet Dunn's 80 before anyone else, so she loses and the battle ends with him.
    attack(bell, player, {60});  // less than Dunn has
    pass(1000);
    const auto& battle = bell.letter().rbegin()->battlereport().battle();
    EXPECT_EQ(battle.info().type(), pb::PB_BattleProfile::City_Vs_HelpDefned);
    EXPECT_EQ(battle.defender().player().uid(), "Dunn");
    EXPECT_FALSE(battle.info().attackerwin());

    pb::SceMarchHelpDefendCallBack request;
    request.set_marchid(out(dunn).id());
    EXPECT_EQ(ask(dunn, request), none);
    pass(10'000);
    EXPECT_EQ(dunn.march().march_size(), 0);
    EXPECT_EQ(player.march_help().unionhelpmarch_size(), 1);

    // Frees Bell's general from the lost march, so that he can lead the second attack.
    bell.mutable_general()->mutable_general(0)->set_marchid(0);
    add(bell.mutable_soilder()->mutable_idle(), archers, 100);
    const int letters = bell.letter_size();
    attack(bell, player, {100});
    pass(120);
    // Dunn has gone home, so 100 archers beat Cole's 40 and go on to the player's own 10. Each
    // battle brings Bell a letter.
    EXPECT_EQ(bell.letter_size(), letters + 2) << "Cole, then the defence";
    EXPECT_EQ(out(cole).state(), SseMarch::HelpDefendBack);
}

}  // namespace
}  // namespace korvalt::server
