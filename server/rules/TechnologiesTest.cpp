/*
 * Checks that research needs an academy, runs one after the other and raises the bonus when it is
 * done. A single test walks through the refusals in turn, and each step builds on the queue and
 * the levels left by the one before.
 */
#include "server/rules/Technologies.h"

#include "server/Lists.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseCity;
using pb::SseTechnology;

class TechnologiesTest : public RulesTest {
protected:
    Refusal research(int type) {
        pb::SceTechnologyDevelop request;
        request.set_techid(type);
        return ask(request);
    }
    void setLevel(SseCity::Type building, int level) {
        find(player.mutable_city()->mutable_construction(), building)->set_level(level);
    }
};

TEST_F(TechnologiesTest, TheAcademyFindsOutOneAfterTheOther) {
    EXPECT_EQ(research(SseTechnology::ProduceWood), Refusal::Level) << "without an academy";
    setLevel(SseCity::Academy, 1);
    EXPECT_EQ(research(19), Refusal::Impossible);
    EXPECT_EQ(research(SseTechnology::ProduceWood), none);
    EXPECT_EQ(research(SseTechnology::ProduceFood), Refusal::Queue);
    // The higher VIP level makes room for waiting research, so the next refusal comes from the
    // technology itself and not from a full queue.
    player.mutable_vip()->set_level(4);
    EXPECT_EQ(research(SseTechnology::ProduceWood), Refusal::Impossible) << "it is under way";
    EXPECT_EQ(research(SseTechnology::ProduceFood), none);
    pass(11);  // of 12 seconds, by an academy of 2 %
    EXPECT_EQ(technologyBonus(player, SseTechnology::ProduceWood), 2);
    EXPECT_GT(player.technology().action(0).time(), player.now()) << "the next has begun";

    EXPECT_EQ(research(SseTechnology::ProduceWood), none) << "row 1 asks for an academy of level 1";
    // Long enough for both the food and the wood in the queue, which brings wood to level 2.
    pass(1000);
    EXPECT_EQ(research(SseTechnology::ProduceWood), Refusal::Level) << "row 2 for one of level 2";
}

}  // namespace
}  // namespace korvalt::server
