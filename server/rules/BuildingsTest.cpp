/*
 * Sends requests about buildings through the rules and checks the refusal, the resources and the
 * city afterwards. The helpers fill in a request and hand it to ask, while pass lets seconds go by
 * so that work can end. The expected values rest on the numbers in the tables, such as 130 wood
 * for the first level of the barracks.
 */
#include "server/rules/Buildings.h"

#include "server/Lists.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseCity;

class BuildingsTest : public RulesTest {
protected:
    Refusal upgrade(int id) {
        pb::SceCityUpgrade request;
        request.set_id(id);
        return ask(request);
    }
    Refusal build(int plot, SseCity::Type field) {
        pb::SceCityBuild request;
        request.set_id(plot);
        request.set_type(field);
        return ask(request);
    }
    // The setter, given as a pointer to a member, tells the compiler which request to make, so one
    // helper serves requests whose id fields have different names.
    template <class Request>
    Refusal askFor(void (Request::*set)(int), int id) {
        Request request;
        (request.*set)(id);
        return ask(request);
    }
    std::int64_t wood() { return find(player.resource().res(), pb::SseResource::WOOD)->base(); }
};

TEST_F(BuildingsTest, BuildersTakeTimeAndResources) {
    EXPECT_EQ(upgrade(SseCity::Barrack1), none);
    EXPECT_EQ(wood(), 5000 - 130);
    // The work takes 3 seconds: after 2 the level is still 0, and one more finishes it.
    pass(2);
    EXPECT_EQ(levelOf(player, SseCity::Barrack1), 0);
    pass(1);
    EXPECT_EQ(levelOf(player, SseCity::Barrack1), 1);
    EXPECT_EQ(player.user().exp(), 1);
    EXPECT_EQ(player.city().action_size(), 0);
}

TEST_F(BuildingsTest, WhatTheTablesRefuseChangesNothing) {
    const struct {
        const char* why;
        Refusal refusal;
        std::function<Refusal()> ask;
    } cases[] = {
        {"no barracks yet", Refusal::Level, [&] { return upgrade(SseCity::Castle); }},
        {"the castle is too low", Refusal::Level, [&] { return upgrade(SseCity::Academy); }},
        {"it grows with the alliance", Refusal::Impossible, [&] { return upgrade(SseCity::Union); }},
        {"nothing stands there", Refusal::Impossible, [&] { return upgrade(201); }},
        {"a farm on other land", Refusal::Impossible, [&] { return build(201, SseCity::Farm); }},
        {"the plot isn't open", Refusal::Impossible, [&] { return build(103, SseCity::Farm); }},
        {"no field", Refusal::Impossible, [&] { return build(101, SseCity::Castle); }},
        {"nothing to cancel", Refusal::Impossible, [&] { return askFor(&pb::SceCityCancel::set_id, 1); }},
        {"nobody demolishes a castle", Refusal::Impossible,
         [&] { return askFor(&pb::SceCityDelete::set_id, 1); }},
    };
    // Comparing the serialized player catches a change anywhere in him, not just in the city.
    // Inside the loop, ask is the case's own function and not the fixture's.
    for (const auto& [why, refusal, ask] : cases) {
        const std::string before = player.SerializeAsString();
        EXPECT_EQ(ask(), refusal) << why;
        EXPECT_EQ(player.SerializeAsString(), before) << why;
    }
    find(player.mutable_resource()->mutable_res(), pb::SseResource::IRON)->set_base(129);
    EXPECT_EQ(upgrade(SseCity::Barrack1), Refusal::Resources);
    EXPECT_EQ(wood(), 5000);  // paid before the iron was missed
    find(player.mutable_city()->mutable_construction(), SseCity::Barrack2)->set_level(1);
    EXPECT_EQ(upgrade(SseCity::Castle), none) << "either barracks will do";
}

TEST_F(BuildingsTest, BuildersAreFewAndGemsHurryThem) {
    EXPECT_EQ(build(101, SseCity::Farm), none);
    EXPECT_EQ(build(201, SseCity::Sawmill), none);
    // The two fields keep both first builders busy, so the third work is refused although its
    // price could be paid.
    EXPECT_EQ(upgrade(SseCity::Barrack1), Refusal::Queue);
    EXPECT_EQ(ask(pb::SceCityUnlockBuildNum()), none);
    EXPECT_EQ(player.user().gem(), 0);
    EXPECT_EQ(upgrade(SseCity::Barrack1), none);
    EXPECT_EQ(askFor(&pb::SceCitySpeed::set_actionid, SseCity::Barrack1), Refusal::Gems);
    // No gems are left either, so this refusal shows that the VIP level is checked before the
    // price.
    EXPECT_EQ(ask(pb::SceCityUnlockBuildNum()), Refusal::Vip);
    player.mutable_user()->set_gem(1);
    EXPECT_EQ(askFor(&pb::SceCitySpeed::set_actionid, SseCity::Barrack1), none);
    EXPECT_EQ(levelOf(player, SseCity::Barrack1), 1);

    // The farm on plot 101 hasn't reached level 1 yet, so it goes together with its work.
    EXPECT_EQ(askFor(&pb::SceCityCancel::set_id, 101), none);
    EXPECT_EQ(find(player.city().construction(), 101), nullptr);
}

TEST_F(BuildingsTest, ResourcesGrowUntilTheStoresAreFull) {
    ASSERT_EQ(build(201, SseCity::Sawmill), none);
    pass(3);
    const auto before = wood();
    pass(100);
    pb::SceCityDelete demolish;
    demolish.set_id(201);
    EXPECT_EQ(ask(demolish), none);
    // 100 seconds bring 11.67 wood, and the fraction doesn't count.
    EXPECT_EQ(wood(), before + 11);  // 0.1166667 a second
    pass(1'000'000);
    ASSERT_EQ(build(201, SseCity::Sawmill), none);
    // No sawmill stood during the million seconds, and the wood is still what it was at the
    // demolition.
    EXPECT_EQ(wood(), before + 11);
}

}  // namespace
}  // namespace korvalt::server
