/*
 * Plays the pumpkin event from its fights to the day when the equipment made from pumpkins
 * vanishes. The fixture puts a player on a day of the event with a general of level 60 and plenty
 * of catapults, and its helpers send one request each and return the refusal. The tests then
 * compare pumpkins, soldiers, gems and equipment, and move the clock to reach a new day, the end
 * of the event and the expiry.
 */
#include "base/Dates.h"
#include "base/GameData.h"
#include "server/Lists.h"
#include "server/rules/Equipment.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

constexpr int small = 60002, great = 60003, lantern = 50004, helmet = 50010;

class PumpkinNightTest : public RulesTest {
protected:
    PumpkinNightTest() {
        beOnDay(72);
        // Six paid fights with 100 in each of six slots send out 3600 in all, so losses never
        // leave too few.
        add(player.mutable_soilder()->mutable_idle(), catapults, 100'000);
        player.mutable_general()->mutable_general(0)->set_level(60);
    }

    // Fills all six slots alike, so the army is six times soldiers: 300 by default.
    Refusal fight(int point, int soldiers = 50) {
        pb::SceActivityHalloweenAttack request;
        request.set_fightpointid(point);
        request.set_general(player.general().general(0).id());
        for (int slot = 0; slot < 6; ++slot) {
            auto& some = *request.add_soilder();
            some.set_index(catapults);
            some.set_num(soldiers);
        }
        return ask(request);
    }
    Refusal make(int item) {
        pb::SceActivityHalloweenMake request;
        request.set_index(item);
        return ask(request);
    }
    Refusal activate(int equipment) {
        pb::SceEquipmentActive request;
        request.set_equipmentid(equipment);
        return ask(request);
    }
    // The last entry of the list, which must not be empty.
    const pb::PB_Equipment& newest() { return *player.equipment().equipment().rbegin(); }
    int held(int item) const { return count(player.prop().prop(), item); }

    static constexpr int catapults = 40006;
};

TEST_F(PumpkinNightTest, GhostsGuardThreeFreePumpkinsADay) {
    EXPECT_EQ(fight(10002), Refusal::Impossible) << "one after the other";
    const int soldiers = count(player.soilder().idle(), catapults);
    // Six soldiers in all, who lose: there is no pumpkin and the six are gone, but the fight
    // counts, since 10002 comes next.
    EXPECT_EQ(fight(10001, 1), none);
    EXPECT_EQ(held(small), 0) << "lost";
    EXPECT_EQ(count(player.soilder().idle(), catapults), soldiers - 6);
    EXPECT_EQ(fight(10002), none);
    EXPECT_EQ(fight(10003), none);
    EXPECT_EQ(held(small), 2);
    EXPECT_EQ(fight(10004), Refusal::Impossible);
    passDays(1);
    EXPECT_EQ(player.pumpkins().ghostcnt(), 0);
    EXPECT_EQ(fight(10001), none);
    EXPECT_EQ(held(small), 3);
    passDays(10);
    EXPECT_FALSE(player.has_pumpkins());
    EXPECT_EQ(fight(10001), Refusal::ActivityOver);
    // Three pumpkins are left from the wins, and one lantern takes so many that a second can't be
    // made.
    EXPECT_EQ(make(small), none) << "that is still possible";
    EXPECT_EQ(newest().cfgid(), lantern);
    EXPECT_TRUE(newest().active());
    EXPECT_EQ(make(small), Refusal::Impossible) << "they are used up";
}

TEST_F(PumpkinNightTest, OthersCostMoreWithEveryFifth) {
    player.mutable_user()->set_level(40);
    // Enough for exactly six fights: five at 50 and the sixth at 100. The seventh then fails for
    // want of gems.
    player.mutable_user()->set_gem(5 * 50 + 100);
    player.mutable_vip()->set_level(2);
    EXPECT_EQ(fight(10012), Refusal::Vip) << "he sees VIP 1";
    player.mutable_vip()->set_level(3);
    // One id below the paid fights, and then one above them.
    EXPECT_EQ(fight(10011), Refusal::Impossible);
    EXPECT_EQ(fight(10021), Refusal::Impossible);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(fight(10012, 100), none);
    EXPECT_EQ(player.user().gem(), 0);
    EXPECT_EQ(held(great), 6);
    EXPECT_EQ(fight(10012), Refusal::Gems);
    passDays(1);
    EXPECT_EQ(player.pumpkins().evilcnt(), 0);
    // The price doubles with every five fights already fought: 50 up to a count of 4, 100 from 5
    // to 9, 200 from 10, and 400 at 15.
    for (const auto& [fought, price] : {std::pair{4, 50}, {5, 100}, {9, 100}, {10, 200}, {15, 400}})
        EXPECT_EQ(GameDataHalloween::fightcost(fought), price) << fought;
}

TEST_F(PumpkinNightTest, WhatIsMadeOfThemVanishesAfterItsLastDay) {
    passTo("2024/03/20 23:30");  // the clocks are changed before that day
    giveItem(player, great, 5);
    EXPECT_EQ(make(great), none);
    // Kept as numbers, since newest() means another item once more equipment is given.
    const int id = newest().uniqid(), general = player.general().general(0).id();
    EXPECT_EQ(newest().cfgid(), helmet);
    const auto putOn = [&] {
        pb::SceEquipmentPutOn request;
        request.set_generalid(general);
        request.set_index(1);
        request.set_equipmentid(id);
        return ask(request);
    };
    const auto enhance = [&](int equipment, int fed) {
        pb::SceEquipmentUpgrade request;
        request.set_upgradeid(equipment);
        request.add_equipmentid(fed);
        return ask(request);
    };
    EXPECT_EQ(putOn(), Refusal::Impossible) << "not active yet";
    giveEquipment(player, 10001);
    // Until it is active, the helmet can neither be improved nor be fed to another item.
    EXPECT_EQ(enhance(id, newest().uniqid()), Refusal::Impossible);
    EXPECT_EQ(enhance(newest().uniqid(), id), Refusal::Impossible);
    player.mutable_user()->set_gem(199);
    EXPECT_EQ(activate(id), Refusal::Gems);
    // A negative payment gives gems: 199 + 201 = 400, of which the activation takes 200.
    payGems(player, -201);
    EXPECT_EQ(activate(id), none);
    EXPECT_EQ(activate(id), Refusal::Impossible) << "paid once";
    EXPECT_EQ(player.user().gem(), 200);
    // Uses up the fed item, so newest() is the helmet again below.
    EXPECT_EQ(enhance(id, newest().uniqid()), none);
    EXPECT_EQ(putOn(), none);

    // The date is 30 calendar days after 20 March. Counting 30 times 24 hours from 23:30 would
    // reach 00:30 on 20 April if the clocks go forward in between, which is a day too late.
    EXPECT_EQ(newest().expiredate(), 20240419);
    player.mutable_general()->mutable_general(0)->set_marchid(7);
    // The last second of its last day, when the helmet is still worn.
    passTo("2024/04/19 23:59:59");
    EXPECT_EQ(player.general().general(0).equipment_size(), 1);
    pass(1);
    EXPECT_EQ(player.general().general(0).equipment_size(), 0) << "also on a march";
    EXPECT_TRUE(player.equipment().equipment().empty());
}

}  // namespace
}  // namespace korvalt::server
