/*
 * Plays battle records on the real scene and compares what the player sees with what the record
 * says. The records are written by hand through TestBattle, or come from the server's own fight().
 * BattleTest gives the other tests their tools: it reads the count on a troop's plate and waits
 * for the result window, which marks the end of a battle. Further tests check the sides of a
 * shared record, the names of the leaders, the marks of the duel and the layout after a resize.
 */
#include "game/battle/SceneBattle.h"

#include "base/Sound.h"
#include "engine/Audio.h"
#include "engine/ListView.h"
#include "engine/Stage.h"
#include "engine/testing/TestWindow.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/Duel.h"
#include "game/battle/testing/TestBattle.h"
#include "game/testing/LordTest.h"
#include "server/rules/Battle.h"
#include "ui/BaseWindow.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

class BattleTest : public LordTest {
protected:
    explicit BattleTest(engine::StageSettings settings = {}) : LordTest(settings) {}

    // How many are left of a troop, such as "attacker2"; 0 when nobody stands there.
    int left(const std::string& troop) const {
        // The names count from 1, the slots of the record from 0: "attacker2" is slot 1. A troop
        // that has fallen is no longer seen, so it reads as 0, like an empty slot.
        return pilot.sees(troop) ? std::stoi(View(pilot.get<Widget>(troop)).textOf("soilderPanel/count")) : 0;
    }
    void playToTheEnd(const pb::PB_BattleProfile& battle, const BattleOccasion& occasion = {}) {
        playBattle(battle, occasion);
        waitForResult();
    }
    void waitForResult() {
        EXPECT_TRUE(pilot.until([] { return DialogManager->find<BattleAccountWindow>(); }, 120));
    }
};

class SceneBattleTest : public OnAllScreens<BattleTest> {
protected:
    SceneBattleTest() : OnAllScreens("battle") {}

    // All arms on both sides, misses and critical blows, and some who fall.
    static TestBattle greatBattle() {
        TestBattle battle;
        const int soldiers[] = {20004, 30003, 20002, 10005, 40004, 10001};
        // The attackers number 1240, 1090, 940, 790, 640 and 490, the defenders 1015, 895, 775,
        // 655, 535 and 415, with the same kinds in reverse order.
        for (int slot = 0; slot < 6; ++slot) {
            battle.attacker(slot, soldiers[slot], 1240 - 150 * slot);
            battle.defender(slot, soldiers[5 - slot], 1015 - 120 * slot);
        }
        // The sides take turns, the attacker first. The drops leave attacker1 with 1237, attacker3
        // with 910, defender2 with 695 and then 0, and defender5 with 285; defender1 falls at
        // once. The tests wait for these numbers.
        battle.round({{.slot = 0, .target = 0, .harm = 31800, .drop = 1015, .critical = true}});
        battle.round({{.slot = 1, .target = 1, .harm = 0}});
        battle.round({{.slot = 3, .target = 1, .harm = 960, .drop = 200}});
        battle.round({{.slot = 4, .target = 0, .harm = 54, .drop = 3}});
        // Two targets in one round take the path for several hits: the first troop loses its last
        // 695, the second 250 of its 535.
        battle.round({{.slot = 4, .target = 1, .harm = 25400, .drop = 695},
                      {.slot = 4, .target = 4, .harm = 128800, .drop = 250, .critical = true}});
        battle.round({{.slot = 2, .target = 2, .harm = 640, .drop = 30}});
        battle.record.mutable_info()->set_star(2);
        battle.record.mutable_addedexp()->set_attackeraddedexp(1250);
        battle.record.mutable_attacker()->mutable_general()->set_addedlevel(1);
        for (int type = 1; type <= 3; ++type) {
            auto& moved = *battle.record.add_resource();
            moved.set_type(static_cast<pb::SseResource::Type>(type));
            moved.set_num(12'345 * type);
        }
        return battle;
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, SceneBattleTest, allScreens(), screenName);

TEST_P(SceneBattleTest, PlaysWhatTheServerHasTold) {
    const engine::Audio& audio = engine::stage().audio();
    int ended = 0;
    const auto heard = Config->dispather.watch(updateFightInformation, [&] { ++ended; });
    playGameBackMusic();
    playBattle(greatBattle().record);
    EXPECT_TRUE(audio.isPlaying("sound/battleMusic.mp3"));
    // After four seconds the setup is over, the troops have appeared, at about 3, and the duel is
    // on the screen.
    pilot.wait(4);
    pictureNow("duel",
               "infantry 1240 cavalry 1090 … foe_archer 1015 foe_siege 895 … Strength 120 Strength 80 "
               "Agility 80 Agility 80 Intelligence 30 Intelligence 20");
    // The button appears when the duel ends, and the first round waits another 17/24 of a second,
    // so nobody has lost a soldier yet.
    ASSERT_TRUE(pilot.until([&] { return pilot.get("skipBtn").visible(); }));
    EXPECT_EQ(left("defender1"), 1015);
    ASSERT_TRUE(pilot.until([&] { return left("defender1") == 0; }));
    pictureNow("fallen", "archer 490 foe_siege 895 foe_archer 775");
    ASSERT_TRUE(pilot.until([&] { return left("defender2") == 695; }));
    pictureNow("arrows", "archer 490 foe_siege 695 foe_archer 775");
    // 535 - 250 = 285. This is the second hit of its round, so defender2 has already lost its last
    // soldiers when the picture is taken.
    ASSERT_TRUE(pilot.until([&] { return left("defender5") == 285; }));
    pictureNow("stones", "infantry 1237 … foe_infantry 655 foe_cavalry 285");
    waitForResult();
    EXPECT_EQ(left("attacker1"), 1237);
    EXPECT_EQ(left("attacker3"), 910);
    EXPECT_EQ(left("defender2"), 0);
    EXPECT_FALSE(audio.isPlaying("sound/battleMusic.mp3"));
    pilot.wait(2);
    pictureNow("result",
               "star_empty star star_empty star star_empty Victory As the attacker … All your wounded now: "
               "120 bing_20004 -3 bing_30003 No losses … food_small Food +12.3K wood_small Wood +24.6K … "
               "Experience +1250 can_grow Level up");
    // The event tells that the battle has closed. An open result isn't enough for that; it is sent
    // once the player confirms.
    EXPECT_EQ(ended, 0);
    pilot.tap("qudingButton");
    pilot.wait(0.1f);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(DialogManager->topDialog());
    EXPECT_TRUE(audio.isPlaying("sound/cityGround.mp3"));
}

TEST_P(SceneBattleTest, TheGiantAndTheGhostsAreThere) {
    TestBattle battle = greatBattle();
    for (int slot = 0; slot < 6; ++slot) battle.defender(slot, 40001, 12);
    const auto show = [&](const char* name, const BattleOccasion& occasion) {
        playBattle(battle.record, occasion);
        ASSERT_TRUE(pilot.until([&] { return pilot.get("skipBtn").visible(); }));
        pictureNow(name);
    };
    show("ghost", {.activityFight = 10001});
    EXPECT_FALSE(pilot.sees("giant"));
    battle.record.mutable_info()->set_type(pb::PB_BattleProfile::WorldBoss);
    battle.record.mutable_info()->set_resid(1);
    show("giant", {});
    EXPECT_TRUE(pilot.sees("giant"));
    pilot.tap("skipBtn");
    pilot.wait(0.1f);
    // The battle was skipped before its first round, and still the result names the 3 lost
    // soldiers: it is told from the record, not from what has been shown.
    pictureNow("giant_struck", "The Stone Giant … All your wounded now: 120 bing_20004 -3");
    EXPECT_EQ(DialogManager->find<BattleAccountWindow>()->textOf("win/Label"), phrase("WorldBoss_name"))
        << "nobody has won: the giant still stands";
}

// What the server decides is what the player sees.
TEST_F(BattleTest, EndsAsTheServerHasDecided) {
    const server::World world(0);  // loads the tables
    for (const int point : {1010, 3030, 5060}) {
        SCOPED_TRACE(point);
        server::Formation formation;
        for (int slot = 0; slot < 6; ++slot) {
            auto& stack = *formation.Add();
            // Slot 4 stays empty, so the troop behind it must keep its own place: slot 5 is still
            // "attacker6", and "attacker5" reads as 0.
            stack.set_index(slot == 4 ? 0 : 10'000 * (slot % 4 + 1) + 3);
            stack.set_num(slot == 4 ? 0 : 180);
        }
        const auto battle = server::fight(lord, server::armyOf(lord, lord.general().general(0), formation),
                                          server::guardOf(DBCManager->get("Resource", point)));
        playToTheEnd(battle);
        for (const bool attacks : {true, false}) {
            const auto& army = attacks ? battle.attacker() : battle.defender();
            // The plates show what is left after the rounds that were played, soilderover is the
            // server's own count at the end. The two must agree for each slot, the empty one
            // included.
            for (int slot = 0; slot < 6; ++slot)
                EXPECT_EQ(left((attacks ? "attacker" : "defender") + std::to_string(slot + 1)),
                          army.soilderover(slot).num());
        }
    }
}

// Records come from the server, and may name troops, slots and things that don't exist.
TEST_F(BattleTest, PassesOverWhatThereIsNot) {
    playToTheEnd({});
    TestBattle battle;
    battle.attacker(0, 20001, 100);
    battle.attacker(1, 123, 100);
    battle.defender(0, 10001, 100);
    battle.defender(1, 40001, 100);
    // Of these seven rounds two can be played: the third takes 900 from a troop of 100, which
    // falls, and the last takes 25 from 100 and leaves 75. The others have an actor or targets who
    // aren't there, or no hits at all, and are passed over.
    battle.round({{.slot = 1, .target = 0, .harm = 10, .drop = 10}});  // no such soldiers
    battle.round({{.slot = -1, .target = 0, .harm = 10, .drop = 10}});
    battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 900}});
    battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 10}});  // has fallen
    battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 10}, {.slot = 0, .target = 9, .harm = 1}});
    battle.round({});
    battle.round({{.slot = 0, .target = 1, .harm = 10, .drop = 25}});
    battle.record.mutable_info()->set_star(9);
    battle.record.add_resource()->set_num(5);
    battle.record.add_reward()->set_type(pb::PB_Item::Prop);
    playToTheEnd(battle.record);
    EXPECT_FALSE(pilot.sees("defender1"));
    EXPECT_EQ(View(pilot.get<Widget>("defender2")).textOf("soilderPanel/count"), "75");
    EXPECT_TRUE(pilot.sees("resourceNTxt"));
}

TEST_F(BattleTest, EndsOnceHoweverThePlayerLeavesIt) {
    TestBattle battle;
    battle.attacker(0, 20001, 100);
    battle.defender(0, 20001, 100);
    // Twenty blows of one soldier each let nobody fall, so the battle is still going on when the
    // player skips it.
    for (int i = 0; i < 20; ++i) battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 1}});
    int ended = 0;
    const auto heard = Config->dispather.watch(updateFightInformation, [&] { ++ended; });

    playBattle(battle.record);
    ASSERT_TRUE(pilot.until([&] { return pilot.sees("skipBtn"); }));
    pilot.wait(1);
    pilot.tap("skipBtn");
    EXPECT_TRUE(DialogManager->find<BattleAccountWindow>());
    // Eight seconds give the strike in progress time to finish. If it led to another round or
    // another end, a second result would turn up here.
    pilot.wait(8);
    pilot.tap("qudingButton");
    pilot.wait(3);
    EXPECT_FALSE(DialogManager->topDialog()) << "one result is enough";
    EXPECT_EQ(ended, 1);

    // A new login, at any moment.
    for (const float seconds : {0.2f, 1.2f, 2.2f, 4.f, 9.f}) {
        // The moments fall before the layers exist, between the leaders and the start, near the
        // start of the duel at about 2.2 seconds, and later on, when the troops have appeared.
        playBattle(battle.record);
        pilot.wait(seconds);
        DialogManager->closeAll();
        pilot.wait(5);
        EXPECT_FALSE(DialogManager->topDialog());
    }
    // One comes from the skipped battle, and one from each of the five that were closed from
    // outside.
    EXPECT_EQ(ended, 6);
}

// The window reads the look as soon as it opens.
struct BattleInAWindowTest : host::TestFolders, engine::TestWindow, BattleTest {};

TEST_F(BattleInAWindowTest, FollowsItsSize) {
    TestBattle battle;
    for (int slot = 0; slot < 6; ++slot) {
        battle.attacker(slot, 20001, 100 + slot);
        battle.defender(slot, 30001, 200);
    }
    battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 1}});
    const auto begin = [&] {
        playBattle(battle.record);
        ASSERT_TRUE(pilot.until([&] { return pilot.sees("skipBtn"); }));
    };
    const auto places = [&] {
        std::vector<engine::Rect> places;
        for (const char* name : {"attacker1", "attacker6", "defender2", "defender4", "skipBtn"})
            places.push_back(pilot.get(name).screenFrame());
        return places;
    };
    for (const int height : {1400, 853}) {
        begin();
        resize(640, height);
        // Half a second is shorter than the pause of about 0.71 before the first round, so the
        // troops still stand in their places when their frames are read.
        pilot.wait(0.5f);
        pilot.picture("battle_resized_" + std::to_string(height));
        const auto followed = places();
        // A battle opened at the new size is the measure for the one that was resized while it
        // played. playBattle() closes the resized one first.
        begin();
        EXPECT_EQ(followed, places());
    }
}

TEST_F(BattleTest, IsToldFromTheSideOfWhoeverSharesIt) {
    TestBattle battle;
    battle.attacker(0, 20001, 100);
    battle.defender(0, 10001, 50);
    battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 50}});
    auto& record = battle.record;
    record.mutable_addedexp()->set_attackeraddedexp(70);
    record.mutable_addedexp()->set_defenderaddedexp(7);
    record.mutable_attacker()->mutable_player()->set_uid("friend");
    auto& food = *record.add_resource();
    food.set_type(pb::SseResource::FOOD);
    food.set_num(900);
    record.add_reward()->set_type(pb::PB_Item::Gem);
    record.mutable_reward(0)->set_num(3);

    // The attacker has won, and "friend" is his uid. For another sharer, or none, the battle is
    // told from the defender's side: 900 food lost instead of gained, 7 experience instead of 70,
    // and 50 fallen.
    struct {
        const char *sharer, *result, *food, *experience;
        int spoils, fallen;
    } const cases[] = {{"friend", "win", "+900", "+70", 2, 0},
                       {"neighbour", "lost", "-900", "+7", 1, 50},
                       {"", "lost", "-900", "+7", 1, 50}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.sharer);
        const ToldBattle told(record, each.sharer);
        EXPECT_EQ(told.spoils(5).size(), each.spoils);
        EXPECT_EQ(told.losses()[0].fallen, each.fallen);
        auto& window = open<BattleAccountWindow>(told);
        EXPECT_TRUE(window.get(each.result).visible());
        EXPECT_THAT(window.textOf("food1/mingcheng"), testing::EndsWith(each.food));
        EXPECT_EQ(window.textOf("Exp"), each.experience);
        // Without a sharer the window speaks to the player himself, so no name is expected, and
        // the phrase is the one without ".other".
        const std::string lord = *each.sharer ? told.own().player().name() : "";
        EXPECT_EQ(window.textOf("GeneralGot"), lord.empty() ? phrase("KV_BATTLE_GENERAL_GOTTEN")
                                                            : phrase("KV_BATTLE_GENERAL_GOTTEN.other", lord));
        EXPECT_THAT(window.textOf("wallTarget"), testing::StartsWith(lord));
        EXPECT_EQ(window.get<engine::ListView>("contents").content().children().back()->frame().y, 0)
            << "it is as high as its contents";
        pilot.wait(1);
        pilot.picture(std::string("battle_told_by_") + each.sharer);
        window.close();
    }
}

TEST_F(BattleTest, ShowsWhoLeadsTheArmies) {
    TestBattle battle;
    // A level of 0 is shown as "VIP0", which differs from the empty text expected for guards,
    // robots and tower bosses. It is set before the copies are made, so they carry it too.
    battle.record.mutable_defender()->mutable_player()->set_vip(0);
    pb::PB_BattleProfile guarded = battle.record, robot = battle.record;
    guarded.mutable_info()->set_type(pb::PB_BattleProfile::Res_Vs_Npc);
    guarded.mutable_info()->set_resid(1);
    guarded.mutable_defender()->mutable_player()->clear_uid();
    robot.mutable_info()->set_type(pb::PB_BattleProfile::Arena);
    robot.mutable_info()->set_resid(1);
    const std::string own = "VIP" + std::to_string(Player->vipLevel());
    struct {
        const pb::PB_BattleProfile& battle;
        BattleOccasion occasion;
        std::string name, left, right;
    } const cases[] = {
        {battle.record, {}, "Bram Hammond", own, "VIP0"},
        {battle.record, {.sharer = Config->uid()}, "Bram Hammond", "VIP3", "VIP0"},
        {guarded, {}, "Bram Hammond", own, ""},
        {robot, {}, phrase(DBCManager->get("ArenaRobot", 1).text("BossName")), own, ""},
        {battle.record,
         {.towerLevel = 3},
         phrase(DBCManager->get("EndlessTower", 3).text("BossName")),
         own,
         ""},
    };
    for (const auto& each : cases) {
        playBattle(each.battle, each.occasion);
        // Two seconds are enough for the panels: they are filled after one and drop into place
        // after 1.5.
        pilot.wait(2);
        EXPECT_EQ(View(pilot.get<Widget>("rightPanel")).textOf("nameTxt"), each.name);
        EXPECT_EQ(View(pilot.get<Widget>("leftPanel")).textOf("vipTxt"), each.left);
        EXPECT_EQ(View(pilot.get<Widget>("rightPanel")).textOf("vipTxt"), each.right);
    }
}

TEST(DuelTest, CountsMarks) {
    // The marks change at fixed ratios: 149 to 100 gives one, 150 two and 300 three. Against 0
    // there is no ratio to take: 1 gets three marks, 0 gets none.
    struct {
        int own, other, marks;
    } const cases[] = {{100, 100, 0}, {99, 100, 0},  {149, 100, 1}, {150, 100, 2}, {299, 100, 2},
                       {300, 100, 3}, {999, 100, 3}, {1, 0, 3},     {0, 0, 0}};
    for (const auto& each : cases) EXPECT_EQ(marksOf(each.own, each.other), each.marks) << each.own;
}

// The guide doesn't let a new player skip his first fight.
TEST_F(BattleTest, ANewcomerSeesTheEndOfHisFirstFightAfterHalfAMinute) {
    server::World world(0);
    server::Player& newcomer = world.admit("1");
    // Sixty archers, 30 in each of two slots, earn three stars, and forty earn two. Both battles
    // must reach their result unaided within 30 seconds.
    for (const auto& [soldiers, stars] : {std::pair(60, 3), std::pair(40, 2)}) {
        server::Formation formation;
        for (int slot = 0; slot < 2; ++slot) {
            auto& archers = *formation.Add();
            archers.set_index(10001);
            archers.set_num(soldiers / 2);
        }
        const auto battle =
            server::fight(newcomer, server::armyOf(newcomer, newcomer.general().general(0), formation),
                          server::guardOf(DBCManager->get("FightPointNPC", 110000)));
        EXPECT_EQ(battle.info().star(), stars);
        playBattle(battle, {.fightPoint = 110000, .stars = stars});
        EXPECT_TRUE(pilot.until([] { return DialogManager->find<BattleAccountWindow>(); }, 30)) << soldiers;
    }
}

}  // namespace
}  // namespace korvalt
