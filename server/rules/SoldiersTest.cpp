/*
 * Checks the rules for soldiers by sending requests as a client would, letting time pass and
 * reading the player's state afterwards. The fixture gives each test the same home, with buildings
 * high enough for the cheaper soldiers, plenty of resources and forty soldiers of the first kind.
 * Against these fixed amounts the tests compare exact costs, times and counts, so a change in the
 * tables for soldiers or buildings can break them without any change in the rules.
 */
#include "server/rules/Soldiers.h"

#include "server/Lists.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseCity;

class SoldiersTest : public RulesTest {
protected:
    SoldiersTest() {
        for (const auto building : {SseCity::Castle, SseCity::Barrack1, SseCity::Forge})
            find(player.mutable_city()->mutable_construction(), building)->set_level(5);
        // A uniform 100'000 is more than the orders here cost, so no refusal comes from a lack of
        // resources, and what was spent can be read off as a difference.
        for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(100'000);
        add(player.mutable_soilder()->mutable_idle(), 10001, 30);  // to the first ten
        pass(0);
    }

    Refusal train(int soldier, int number, SseCity::Type barracks = SseCity::Barrack1) {
        pb::SceSoilderCall request;
        request.set_index(soldier);
        request.set_num(number);
        request.set_barrack(barracks);
        return ask(request);
    }
    Refusal forge(int soldier, int number) {
        pb::SceSoilderUpgrade request;
        request.set_index(soldier);
        request.set_num(number);
        return ask(request);
    }
    // Counts only the soldiers at home: those in an order, in the forge or wounded are missing
    // here until they are done.
    int idle(int soldier) const { return count(player.soilder().idle(), soldier); }
    std::int64_t food() { return find(player.resource().res(), pb::SseResource::FOOD)->base(); }
};

TEST_F(SoldiersTest, TheBarracksTrainOneOrderAfterTheOther) {
    // Orders are paid for when they are given: 20 * 15 = 300 food for the first and 10 * 32 = 320
    // for the second. The third is refused because two orders fill the queue, and it costs
    // nothing.
    EXPECT_EQ(train(10001, 20), none);
    EXPECT_EQ(train(10002, 10), none);
    EXPECT_EQ(train(10001, 1), Refusal::Queue);
    EXPECT_EQ(food(), 100'000 - 20 * 15 - 10 * 32);
    // A reference to the live list and not a copy, so once the first order is done, calls[0] is
    // the second one.
    const auto& calls = player.soilder().barrack1().call();
    EXPECT_EQ(calls[0].time(), player.now() + 55);  // 3 seconds each, 10 % faster
    // Time 0 marks an order that waits. It gets its end only when the one before it is done, which
    // the last line of this block checks.
    EXPECT_EQ(calls[1].time(), 0);
    pass(55);
    EXPECT_EQ(idle(10001), 60);
    EXPECT_EQ(count(player.soilder().called(), 10001), 20);
    EXPECT_EQ(calls[0].time(), player.now() + 55);

    pb::SceSoilderCancel cancel;
    cancel.set_barrack(SseCity::Barrack1);
    cancel.set_id(calls[0].id());
    // Cancelling gives half of the price back: of the 320 food for the second order 160 return, so
    // 10 * 16 stay spent.
    EXPECT_EQ(ask(cancel), none);
    EXPECT_EQ(food(), 100'000 - 20 * 15 - 10 * 16);
    pass(1000);
    EXPECT_EQ(idle(10002), 0);
}

// Compares the whole serialized player before and after each refusal, so a rule that pays or
// queues before its last check is caught here. The cases share one player, who still has his 40
// soldiers when the forge is asked for 41.
TEST_F(SoldiersTest, WhatTheTablesRefuseChangesNothing) {
    const struct {
        const char* why;
        Refusal refusal;
        std::function<Refusal()> ask;
    } cases[] = {
        {"no such soldiers", Refusal::Impossible, [&] { return train(17, 1); }},
        {"none of them", Refusal::Impossible, [&] { return train(10001, 0); }},
        {"too many", Refusal::Impossible, [&] { return train(10001, 101); }},
        {"the barracks are too low", Refusal::Level, [&] { return train(10003, 1); }},
        {"the second barracks don't stand", Refusal::Level,
         [&] { return train(10001, 1, SseCity::Barrack2); }},
        {"a castle trains nobody", Refusal::Impossible, [&] { return train(10001, 1, SseCity::Castle); }},
        {"not so many at home", Refusal::Impossible, [&] { return forge(10001, 41); }},
        {"the best there are", Refusal::Impossible, [&] { return forge(10006, 1); }},
    };
    for (const auto& [why, refusal, ask] : cases) {
        const std::string before = player.SerializeAsString();
        EXPECT_EQ(ask(), refusal) << why;
        EXPECT_EQ(player.SerializeAsString(), before) << why;
    }
}

TEST_F(SoldiersTest, TheForgeMakesBetterOnes) {
    // The 25 soldiers leave the 40 at home as soon as the forge takes them. No time passes before
    // they are back as 10002, since the hurry alone completes the order.
    EXPECT_EQ(forge(10001, 25), none);
    EXPECT_EQ(idle(10001), 15);
    pb::SceSoilderUpgradeSpeed hurry;
    hurry.set_actionid(player.soilder().upgrade(0).id());
    EXPECT_EQ(ask(hurry), none);
    EXPECT_EQ(player.user().gem(), 48);  // 69 seconds
    EXPECT_EQ(idle(10002), 25);
}

TEST_F(SoldiersTest, TheWoundedAreHealedForGoldOrGems) {
    // The first turn pays in gold and the second in gems, each for 30 wounded. Together they bring
    // the 40 at home to 100, while gold falls only once, by 30 * 8 = 240. Asking again with nobody
    // hurt is refused.
    for (const bool gems : {false, true}) {
        add(player.mutable_soilder()->mutable_hurt(), 10001, 30);
        pb::SceSoilderHeal request;
        request.add_index(10001);
        request.set_usegem(gems);
        EXPECT_EQ(ask(request), none);
        EXPECT_EQ(player.soilder().hurt_size(), 0);
        EXPECT_EQ(ask(request), Refusal::Impossible);
    }
    EXPECT_EQ(idle(10001), 100);
    EXPECT_EQ(player.user().gem(), 49);
    EXPECT_EQ(find(player.resource().res(), pb::SseResource::GOLD)->base(), 100'000 - 30 * 8);
}

}  // namespace
}  // namespace korvalt::server
