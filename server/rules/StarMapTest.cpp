/*
 * Checks the star map through the requests of a client, and its effect on battles through the army
 * and the number of soldiers that a general leads. One test follows the order of the stars from
 * the first constellation to the very last star, the other the life of an offered value from draw
 * to choice. Drawn values are random, so the tests compare them with the ends of the range or set
 * them by hand first.
 */
#include "server/rules/StarMap.h"

#include "server/Lists.h"
#include "server/rules/Battle.h"
#include "server/rules/Leadership.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SceStarMapPointOpt;
using pb::SceStarMapPointValueOpt;

class StarMapTest : public RulesTest {
protected:
    // Level 10 is enough to unlock the stars, and 100 stones pay for all that the tests light and
    // draw.
    StarMapTest() {
        player.mutable_user()->set_level(10);
        gainStarStones(player, 100);
    }

    Refusal act(int star, SceStarMapPointOpt::OptType type) {
        SceStarMapPointOpt request;
        request.set_pointid(star);
        request.set_type(type);
        return ask(request);
    }
    Refusal light(int star) { return act(star, SceStarMapPointOpt::OptT_Activite); }
    Refusal drawAgain(int star) { return act(star, SceStarMapPointOpt::OptT_Reset); }
    Refusal choose(int star, SceStarMapPointValueOpt::ValueOptType type) {
        SceStarMapPointValueOpt request;
        request.set_pointid(star);
        request.set_type(type);
        return ask(request);
    }
    int stones() const { return player.star_map().starstone(); }
    // Only for a star that is lit already, since the result of find is used unchecked.
    int valueOf(int star) const { return find(player.star(), star)->value(); }
};

TEST_F(StarMapTest, StarsAreLitInTheirOrderAndHelpInBattles) {
    EXPECT_EQ(light(10002), Refusal::Impossible);
    const auto& general = player.general().general(0);
    Formation archers;
    archers.Add()->set_index(10001);
    archers[0].set_num(10);
    // Builds the army anew at each call, so the same general and archers can be compared before
    // and after the stars are lit.
    const auto army = [&] { return armyOf(player, general, archers); };
    const Army before = army();
    const int led = soldiersLedBy(player, general);
    for (int star = 10001; star <= 10007; ++star) EXPECT_EQ(light(star), none) << star;
    // Seven stars at 4 stones each leave 72. The refused attempts before and after them are free,
    // or the stones would not add up.
    EXPECT_EQ(stones(), 100 - 7 * 4);
    EXPECT_EQ(player.star_map().currentid(), 20001);
    EXPECT_EQ(light(10007), Refusal::Impossible) << "twice";
    EXPECT_EQ(light(20001), Refusal::Impossible) << "before the first chapter is won";

    EXPECT_GE(valueOf(10001), 10'000);
    EXPECT_LE(valueOf(10001), 30'000);
    EXPECT_GT(army().told.general().strengh(), before.told.general().strengh());
    EXPECT_GT(army().soldiers[0].life, before.soldiers[0].life);
    EXPECT_EQ(army().soldiers[0].attack, before.soldiers[0].attack + 1);
    EXPECT_EQ(soldiersLedBy(player, general), led + 5);

    // Jumps to the last star of the map instead of lighting all those before it. It needs a
    // chapter too, which the loop provides by ten won fights, 111000 to 111009.
    player.mutable_star_map()->set_currentid(120007);
    for (int fight = 0; fight < 10; ++fight) {
        // The first turn adds the chapter and the other nine take it up again, so all ten fights
        // belong to one chapter.
        auto& chapter =
            fight == 0 ? *player.mutable_drama()->add_chapter() : *player.mutable_drama()->mutable_chapter(0);
        chapter.set_id(1110);
        auto& won = *chapter.add_fightpoint();
        won.set_id(111000 + fight);
        won.set_star(1);
    }
    EXPECT_EQ(light(120007), none);
    EXPECT_EQ(player.star_map().currentid(), -1);
}

TEST_F(StarMapTest, AnotherValueIsPaidOnceAndWaitsForAChoice) {
    ASSERT_EQ(light(10001), none);
    // Sets the lowest value, since a star that happened to be lit with the highest would refuse
    // the draw.
    player.mutable_star(0)->set_value(10'000);
    const int before = stones();
    EXPECT_EQ(choose(10001, SceStarMapPointValueOpt::OptT_Replace), Refusal::Impossible);
    EXPECT_EQ(drawAgain(10001), none);
    EXPECT_EQ(drawAgain(10001), Refusal::Impossible);
    // Only one of the two draws has cost its 2 stones: the second was refused because the first
    // offer was still open.
    EXPECT_EQ(stones(), before - 2);
    EXPECT_EQ(valueOf(10001), 10'000);
    const int offered = player.star(0).offered();
    EXPECT_GE(offered, 10'000);
    EXPECT_EQ(choose(10001, SceStarMapPointValueOpt::OptT_Replace), none);
    EXPECT_EQ(valueOf(10001), offered);
    // The effect follows the new value without a further request. With one star lit, its value is
    // the whole sum.
    EXPECT_EQ(player.star_map().effect(0).val(), offered);

    player.mutable_star(0)->set_value(20'000);
    EXPECT_EQ(drawAgain(10001), none);
    EXPECT_EQ(choose(10001, SceStarMapPointValueOpt::OptT_GiveUp), none);
    EXPECT_EQ(valueOf(10001), 20'000);
    player.mutable_star(0)->set_value(30'000);
    EXPECT_EQ(drawAgain(10001), Refusal::Impossible) << "there is no better one";
}

}  // namespace
}  // namespace korvalt::server
