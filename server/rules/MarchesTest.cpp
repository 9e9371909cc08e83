/*
 * Follows armies of `player`, mostly against the city of Bell, through sending, turning, hurrying,
 * shields and defence. The tests send requests, let time pass and then compare the march, the idle
 * soldiers and the `marchid` of the general, which have to agree. Bell's city is ten tiles away at
 * 12 seconds each, so one way takes 120 seconds.
 */
#include "server/rules/Marches.h"

#include <gmock/gmock.h>

#include "server/rules/Buffs.h"
#include "server/testing/WarTest.h"

namespace korvalt::server {
namespace {

using pb::SseBuff;
using pb::SseMarch;

class MarchesTest : public WarTest {};

TEST_F(MarchesTest, AnArmyGoesOutAndTurnsWhereItIs) {
    // The empty slot in the middle is allowed; 60 of the 100 soldiers leave.
    EXPECT_EQ(attack(player, bell, {30, 0, 30}), none);
    ASSERT_EQ(player.march().march_size(), 1);
    const int id = out(player).id();
    EXPECT_EQ(out(player).state(), SseMarch::AttackCityForward);
    EXPECT_EQ(out(player).soilder_size(), 6);
    EXPECT_EQ(out(player).targetname(), "Bell");
    EXPECT_EQ(out(player).reach(), player.now() + 10 * 12);
    EXPECT_EQ(player.general().general(0).marchid(), id);
    EXPECT_EQ(idle(player), 40);

    pass(30);
    EXPECT_EQ(callBack(player, id), none);
    EXPECT_EQ(out(player).state(), SseMarch::AttackCityBack);
    EXPECT_EQ(out(player).start(), player.now() - 90) << "three quarters of the way home lie behind it";
    EXPECT_EQ(out(player).reach(), player.now() + 30);
    EXPECT_EQ(callBack(player, id), Refusal::Impossible);
    // The way back was as long as the time before the call, so now the army is home and everything
    // it took is free again.
    pass(30);
    EXPECT_EQ(player.march().march_size(), 0);
    EXPECT_EQ(player.general().general(0).marchid(), 0);
    EXPECT_EQ(idle(player), 100);
}

TEST_F(MarchesTest, GemsBringItThereAtOnce) {
    EXPECT_EQ(attack(player, bell, {60}), none);
    // 100 of the 120 seconds are left, and they cost the 7 gems below.
    pass(20);
    pb::SceMarchSpeed request;
    request.set_marchid(out(player).id());
    const int gems = player.user().gem();
    giveBuff(bell, pb::SseBuff::AttackImunity, 0, 3600);
    EXPECT_EQ(ask(request), Refusal::Shield) << "it would turn back";
    EXPECT_EQ(player.user().gem(), gems);
    bell.clear_buff();
    EXPECT_EQ(ask(request), none);
    EXPECT_EQ(player.user().gem(), gems - 7);
    // The arrival is handled within the same request: the army has already fought and turned
    // round, without any time passing.
    EXPECT_EQ(out(player).state(), SseMarch::AttackCityBack);
}

TEST_F(MarchesTest, WhatIsMoreThanThereIsChangesNothing) {
    // The requests are kept as functions, so that each is sent inside the loop, after the state
    // before it was saved.
    const struct {
        const char* why;
        Refusal refusal;
        std::function<Refusal()> ask;
    } cases[] = {
        {"nobody comes along", Refusal::Impossible,
         [&] {
             return attack(player, bell, {0, 0});
         }},
        {"not so many at home", Refusal::Impossible,
         [&] {
             return attack(player, bell, {60, 41});
         }},
        {"fewer than none", Refusal::Impossible,
         [&] {
             return attack(player, bell, {-5, 50});
         }},
        {"seven slots", Refusal::Impossible,
         [&] {
             return attack(player, bell, {1, 1, 1, 1, 1, 1, 1});
         }},
        {"his own city", Refusal::Impossible, [&] { return attack(player, player, {1}); }},
        {"no army to call back", Refusal::Impossible, [&] { return callBack(player, 5); }},
        {"she has moved", Refusal::Gone,
         [&] {
             // Only a copy moves. The request then names a place where the world doesn't have her
             // city.
             Player elsewhere = bell;
             elsewhere.mutable_march()->set_x(4);
             return attack(player, elsewhere, {1});
         }},
    };
    for (const auto& [why, refusal, ask] : cases) {
        // The whole player is compared, so a refusal that had already taken a soldier or marked
        // the general would show.
        const std::string before = player.SerializeAsString();
        EXPECT_EQ(ask(), refusal) << why;
        EXPECT_EQ(player.SerializeAsString(), before) << why;
    }
    // With enough archers at home, only the limit of the slot can refuse 141.
    add(player.mutable_soilder()->mutable_idle(), archers, 1000);
    EXPECT_EQ(attack(player, bell, {141}), Refusal::Impossible) << "a slot holds 120, and 20 for the general";
    player.mutable_general()->mutable_general(0)->set_marchid(77);
    EXPECT_EQ(attack(player, bell, {1}), Refusal::Impossible) << "the general is away";
    // The general is still away here, yet the answer is Level, because the level is checked before
    // the army.
    player.mutable_user()->set_level(2);
    EXPECT_EQ(attack(player, bell, {1}), Refusal::Level);
    EXPECT_EQ(attack(bell, player, {1}), Refusal::Impossible) << "he is new";
}

TEST_F(MarchesTest, TheVipLevelLimitsHowManyAreOut) {
    for (const Refusal refusal : {none, none, Refusal::Queue}) {
        EXPECT_EQ(attack(player, bell, {10}), refusal);
        // Clears only the link to the march, which itself stays in the list and goes on counting.
        player.mutable_general()->mutable_general(0)->set_marchid(0);  // so that he can lead the next one too
    }
}

TEST_F(MarchesTest, AShieldHoldsUntilSomebodyForcesIt) {
    const auto shield = [](Player& lord) {
        auto& buff = *lord.mutable_buff()->add_buff();
        buff.set_type(SseBuff::AttackImunity);
        buff.set_expire(lord.now() + 10'000);
    };
    // One that is set up in time, turns the army away.
    EXPECT_EQ(attack(player, bell, {10}), none);
    // The army left before the shield went up, so no horn was asked for and the march isn't marked
    // as forced.
    shield(bell);
    // One second more than the way takes, so the army has arrived and turned.
    pass(121);
    EXPECT_EQ(out(player).state(), SseMarch::AttackCityBack);
    EXPECT_EQ(out(player).resource_size(), 0);
    pass(120);

    shield(player);
    // The attacker has a shield of his own here. Both refused attacks must leave it in place, and
    // the third, which succeeds, ends it.
    EXPECT_EQ(attack(player, bell, {10}), Refusal::Shield);
    EXPECT_EQ(attack(player, bell, {10}, true), Refusal::Impossible) << "without the item";
    EXPECT_EQ(secondsOfShield(player), 10'000);
    giveItem(player, 10016, 1);
    EXPECT_EQ(attack(player, bell, {10}, true), none);
    EXPECT_EQ(count(player.prop().prop(), 10016), 0);
    EXPECT_EQ(secondsOfShield(player), 0) << "who attacks, can be attacked";
    pass(121);
    // Bell's shield still runs, so the loot shows that a forced army isn't turned away on arrival.
    EXPECT_GT(out(player).resource_size(), 0);
    pass(120);
    // Sent without consent and without a horn in stock: the effect of the one used 241 seconds ago
    // is enough.
    EXPECT_EQ(attack(player, bell, {10}), none) << "the item works for an hour";
}

TEST_F(MarchesTest, TheDefenceStaysAtHomeAndMayBePostedAnew) {
    EXPECT_EQ(ask(army<pb::SceMarchDefend>(player, {60, 40})), none);
    EXPECT_EQ(out(player).id(), homeDefence);
    EXPECT_EQ(idle(player), 0);
    // Only possible if the old defence is dissolved first, for no soldier is idle and the general
    // is posted. Of the 100 soldiers 50 return to the idle ones.
    EXPECT_EQ(ask(army<pb::SceMarchDefend>(player, {0, 50})), none);
    EXPECT_EQ(player.march().march_size(), 1);
    EXPECT_EQ(idle(player), 50);
    EXPECT_EQ(player.general().general(0).marchid(), homeDefence);
    // A defence has no end, so no amount of time brings it to a close.
    pass(100'000);
    EXPECT_EQ(player.march().march_size(), 1);
    EXPECT_EQ(callBack(player, homeDefence), none);
    EXPECT_EQ(idle(player), 100);
    EXPECT_EQ(player.march().march_size(), 0);
}

TEST_F(MarchesTest, TheTimeIsKnownBeforehand) {
    pb::SceMarchCostTime request;
    request.set_generalid(player.general().general(0).id());
    request.set_x(3);
    request.set_y(home + 4);
    const auto seconds = [&] {
        return static_cast<pb::SseMarchCostTime&>(*world.answer(player, request)).costtime();
    };
    // 3 tiles across and 4 along make 5 in a straight line, and 5 times 12 seconds are 60.
    EXPECT_EQ(seconds(), 60);
    auto& buff = *player.mutable_buff()->add_buff();
    buff.set_type(SseBuff::March);
    // 100 percent faster means twice the speed, thus half the time.
    buff.set_effect(100);
    buff.set_expire(player.now() + 100);
    EXPECT_EQ(seconds(), 30);
}

}  // namespace
}  // namespace korvalt::server
