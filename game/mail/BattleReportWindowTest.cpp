/*
 * Checks the battle report on every screen layout, against one battle that the fixture builds and
 * the tests change. A test edits battle.record, then calls show or showShared, which closes what
 * is open and opens the report anew, so the change is seen. Pictures cover the page as a whole,
 * and the expectations cover single widgets. Server answers are played in by hand, which lets the
 * tests look at the time before an answer, too.
 */
#include "game/mail/BattleReportWindow.h"

#include "base/Config.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "game/mail/SendMailWindow.h"
#include "game/march/Army2War.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

using Record = pb::PB_BattleProfile;

constexpr const char *playButton = "TextButton_bofang", *attackButton = "TextButton_jingong",
                     *answerButton = "TextButton_huifu", *shareButton = "TextButton_fenxiang",
                     *removeButton = "TextButton_shanchu", *line = "battleInfoTxt";

// The mailbox holds the report of a battle in which the lord attacked "Hroald" and won. Tests may change that
// battle.
class BattleReportTest : public OnAllScreens<LordTest> {
protected:
    BattleReportTest() : OnAllScreens("battle_report") {
        // The lord fills slots 0, 1 and 4, so the slots between them test that empty ones stay
        // hidden.
        battle.attacker(0, 10001, 1200);
        battle.attacker(1, 20002, 800);
        battle.attacker(4, 30003, 45000);
        battle.defender(0, 10001, 500);
        // The first strike wipes out all 500 defenders. The second falls on slot 4, which only the
        // lord's side has, and costs him 13500 of 45000.
        battle.round({{.slot = 0, .target = 0, .harm = 5000, .drop = 500}});
        battle.round({{.slot = 0, .target = 4, .harm = 5000, .drop = 13500}});
        auto& info = *battle.record.mutable_info();
        info.set_srcuid(Config->uid());
        info.set_srcx(12);
        info.set_srcy(34);
        info.set_taruid("neighbour");
        info.set_tarx(156);
        info.set_tary(278);
        // The level is part of the general and moves with him when the sides are turned. The
        // experience below belongs to the attacking or defending side and stays there.
        battle.record.mutable_attacker()->mutable_general()->set_addedlevel(1);
        battle.record.mutable_addedexp()->set_attackeraddedexp(1280);
        battle.record.mutable_addedexp()->set_defenderaddedexp(70);
        // The amounts are 128500, 257000, 385500 and 514000. The first is shown as 128K, so it
        // also tests that amounts are cut and not rounded up.
        for (const int type : {1, 2, 3, 4}) {
            auto& moved = *battle.record.add_resource();
            moved.set_type(static_cast<pb::SseResource::Type>(type));
            moved.set_num(type * 128500);
        }
        // With the four resources this makes five spoils, so Panel_5 is the last one in use.
        auto& item = *battle.record.add_reward();
        item.set_type(pb::PB_Item::Prop);
        item.set_index(20001);
        item.set_num(3);
    }

    // Each call copies the battle as it is now; the id stays 7, by which show opens the letter.
    pb::PB_Mail mail() const {
        pb::PB_Mail mail;
        mail.set_id(7);
        mail.set_type(pb::PB_Mail::BattleReport);
        mail.set_time(1700000500);
        *mail.mutable_battlereport()->mutable_battle() = battle.record;
        return mail;
    }
    // Waits until the opening has come to rest, so that taps and pictures meet a still window.
    BattleReportWindow& settle(BattleReportWindow& window) {
        pilot.wait(0.5f);
        return window;
    }
    // The letter goes through the mailbox here, as it would in the game, because this constructor
    // of the window finds it by its id.
    BattleReportWindow& show() {
        DialogManager->closeAll(true);
        pb::SseMailUpdate update;
        *update.add_mail() = mail();
        server.send(update);
        return settle(open<BattleReportWindow>({.letter = 7}));
    }
    // Here the letter is handed over directly and the mailbox isn't touched.
    BattleReportWindow& showShared(const std::string& sharer) {
        DialogManager->closeAll(true);
        return settle(open<BattleReportWindow>(mail(), sharer));
    }
    // The attacker becomes the defender.
    void turnSides() {
        // Attacker and defender change places with their soldiers, and so do the two uids, but not
        // the tiles. The record's winner is still the attacking side, so the lord now loses. A
        // second call restores everything.
        battle.record.mutable_attacker()->Swap(battle.record.mutable_defender());
        auto& info = *battle.record.mutable_info();
        info.mutable_srcuid()->swap(*info.mutable_taruid());
    }
    void tap(const char* button) {
        pilot.tap(button);
        pilot.wait(0.5f);
    }

    TestBattle battle;
};

INSTANTIATE_TEST_SUITE_P(Screens, BattleReportTest, allScreens(), screenName);

TEST_P(BattleReportTest, TellsWhatTheBattleBroughtAndCost) {
    const View window = show();
    picture("won",
            "Victory You attacked Hroald, and won. compass (156, 278) … bing_10001 No losses bing_20002 No "
            "losses bing_30003 -13,500 jianglingjingyan_small Your general learned +1280 can_grow Level up … "
            "food_small Food +128K wood_small Wood +257K … item_20001 Round of Ale +3");
    EXPECT_TRUE(window.get("win").visible());
    // Index 2 had no squad, so its panel is hidden, while index 4 shows its loss in
    // Panel_bingzhong5.
    EXPECT_FALSE(window.get("Panel_bingzhong3").visible());
    EXPECT_EQ(window.textOf("Panel_bingzhong1/Label"), "");
    EXPECT_NE(window.textOf("Panel_bingzhong5/Label").find("13,500"), std::string::npos);
    EXPECT_EQ(window.textOf("Panel_1/Label_1"), "+128K");
    EXPECT_TRUE(window.get("Panel_5").visible());
    EXPECT_FALSE(window.get("Panel_6").visible());
    EXPECT_EQ(window.textOf("LabelValue"), "+1280");

    // The reward is now there six times, which with the resources makes ten spoils, more than the
    // page can hold.
    for (int i = 0; i < 5; ++i) *battle.record.add_reward() = battle.record.reward(0);
    turnSides();
    const View lost = show();
    picture("lost", "Defeat Hroald has beaten your defence. … learned +70 … food_small Food -128K");
    EXPECT_TRUE(lost.get("lost").visible());
    EXPECT_EQ(lost.textOf("Panel_1/Label_2"), "-128K");
    // Only the four resources are left for the loser, although the record still lists the rewards.
    EXPECT_FALSE(lost.get("Panel_5").visible()) << "rewards are the winner's";
    // The defender's experience, since the lord is on that side now.
    EXPECT_EQ(lost.textOf("LabelValue"), "+70");

    turnSides();
    show();
    // Seven places less four resources leave room for three of the six rewards.
    picture("full", "item_20001 Round of Ale +3 item_20001 Round of Ale +3 item_20001 Round of Ale +3 Watch");

    // With nothing to take, nobody hurt and no rounds to play, the page falls back to its texts
    // for empty parts and hides the play button.
    battle.record.clear_resource();
    battle.record.clear_reward();
    battle.record.clear_army_vs_army();
    battle.record.mutable_attacker()->clear_soilderover();
    const View empty = show();
    picture("empty", "Dead and wounded No losses … No resources were taken. Delete");
    EXPECT_TRUE(empty.get("Label_ziyuan").visible());
    EXPECT_FALSE(empty.get(playButton).visible());

    // The lord defends again. Without soldiers the sentence changes from a beaten defence to none
    // at all.
    turnSides();
    battle.record.mutable_defender()->clear_soilder();
    battle.record.mutable_defender()->clear_soilderover();
    EXPECT_EQ(show().textOf("battleInfoTxt"), phrase("KV_CITY_UNDEFENDED", "Hroald"));
    picture("undefended", "Defeat Hroald met no defence.");
}

TEST_P(BattleReportTest, SharesWithTheWorldAndTheAlliance) {
    const View window = show();
    tap(shareButton);
    picture("share");
    // A tap in the corner, beside the choice, closes it, and nothing may have been sent by then.
    pilot.tap(engine::Vec2{20, 20});
    pilot.wait(1.5f);
    EXPECT_FALSE(pilot.sees("TextButton_shijie"));
    EXPECT_EQ(asked("SceShareInfo"), 0);
    tap(shareButton);
    tap("TextButton_lianmeng");
    EXPECT_EQ(server.said, "infoType: 1 shareType: 2 battleMailId: 7");
    EXPECT_FALSE(pilot.sees("TextButton_shijie"));
    // The order is still open, so the button stays disabled until the answer is sent below.
    EXPECT_FALSE(window.get(shareButton).enabled());
    server.send(pb::SseShareInfo());
    picture("shared");
    EXPECT_TRUE(window.get(shareButton).enabled());
}

TEST_P(BattleReportTest, TellsASharedReportFromTheSideOfItsSharer) {
    // The attacker is no longer the lord but a friend, so the report has to be told in the third
    // person.
    battle.record.mutable_attacker()->mutable_player()->set_uid("friend");
    const View won = showShared("friend");
    picture("of_a_friend", "Aldous attacked Hroald, and won. … Aldous's general learned +1280");
    EXPECT_TRUE(won.get("win").visible());
    EXPECT_EQ(won.textOf("LabelValue"), "+1280");
    EXPECT_EQ(won.textOf("LabelExp"), phrase("KV_BATTLE_GENERAL_GOTTEN.other", "Aldous"));
    for (const char* name : {attackButton, answerButton, shareButton, removeButton})
        EXPECT_FALSE(won.get(name).visible()) << name;

    // The sentence below is compared word for word, so the language has to be fixed.
    LanguageManager->changeLang("en");
    battle.record.mutable_info()->set_type(Record::Res_Vs_Player);
    // The same battle, now from the defender's side: the victory turns into a defeat and the gains
    // into losses.
    const View lost = showShared("neighbour");
    EXPECT_TRUE(lost.get("lost").visible());
    // The 500 soldiers that fell in the first round.
    EXPECT_NE(lost.textOf("Panel_bingzhong1/Label").find("500"), std::string::npos);
    EXPECT_EQ(lost.textOf("Panel_1/Label_2"), "-128K");
    EXPECT_EQ(lost.textOf(line), "Hroald was attacked by Aldous, and lost.");
    tap(playButton);
    EXPECT_TRUE(DialogManager->find<SceneBattle>());
    EXPECT_FALSE(DialogManager->find<BattleReportWindow>());
}

// Runs through kinds of battle from one table: the sentence, whether a letter can be sent, and
// where a new attack would go. A defended case turns the sides, so its target is the place the
// enemy came from.
TEST_P(BattleReportTest, AttacksAgainAndAnswers) {
    LanguageManager->changeLang("en");
    enum class Target { City, Point, Boss };
    const struct {
        Record::Type type;
        bool defended;
        Target target;
        const char* told;
        bool answers = true;
    } cases[] = {
        {Record::City_Vs_Player, false, Target::City, "You attacked Hroald, and won."},
        {Record::City_Vs_Player, true, Target::City,
         "Hroald has beaten your defence. Post a new one in the castle."},
        {Record::Res_Vs_Npc, false, Target::Point, "You attacked Farm (Level 5), and won.", false},
        {Record::Res_Vs_Player, false, Target::Point, "You attacked Hroald, and won."},
        {Record::Res_Vs_Player, true, Target::City, "Hroald attacked you, and won."},
        {Record::Res_Vs_Occupier, true, Target::City, "Farm (Level 5): Hroald attacked your army, and won."},
        {Record::WorldBoss, false, Target::Boss, "The army of Aldous struck The Stone Giant (Level 20).",
         false},
        {Record::City_Vs_HelpDefned, false, Target::City,
         "You attacked the city of Ann, which Hroald defended. Victory!"},
        {Record::City_Vs_HelpDefned, true, Target::City,
         "You defended the city of Ann against Hroald. Defeat!"},
    };
    // Every case starts from this copy, as the changes of the one before would otherwise stay in
    // the record.
    const Record usual = battle.record;
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.told) + std::to_string(each.type));
        battle.record = usual;
        auto& info = *battle.record.mutable_info();
        info.set_type(each.type);
        info.set_behelpdefendname("Ann");
        // These two name the place in their sentence, so they need a real row of the table, the
        // level 5 farm. Res_Vs_Player is left without a resid and must still lead to a point.
        if (each.type == Record::Res_Vs_Npc || each.type == Record::Res_Vs_Occupier) info.set_resid(1005);
        if (each.type == Record::WorldBoss) info.set_resid(1);
        // Only the player is cleared. The uid in the info stays, so the target still carries
        // "neighbour".
        if (!each.answers) battle.record.mutable_defender()->clear_player();
        if (each.defended) turnSides();

        const View window = show();
        EXPECT_EQ(window.textOf(line), each.told);
        EXPECT_EQ(window.get(answerButton).visible(), each.answers);
        tap(attackButton);
        // An attack on a city waits for the server to describe the tile before the army window
        // opens; points and the boss don't.
        if (each.target == Target::City) tell<pb::SseBattleGrid>("userName: 'Hroald'");
        ASSERT_TRUE(DialogManager->find<Army2War>());
        const WorldTarget place = DialogManager->find<Army2War>()->target().place;
        EXPECT_EQ(place.isBoss ? Target::Boss : place.isCity() ? Target::City : Target::Point, each.target);
        // The tiles weren't swapped: 12 is where the attack started and 156 where it was aimed.
        EXPECT_EQ(place.tile.x, each.defended ? 12 : 156);
        EXPECT_EQ(place.uid, "neighbour");
        if (!each.answers) continue;
        // Attacking has closed the report, so it is opened again for the letter.
        show();
        tap(answerButton);
        EXPECT_TRUE(DialogManager->find<SendMailWindow>());
    }
}

TEST_P(BattleReportTest, AsksBeforeAnAttackEndsThePlayersOwnShield) {
    pb::SseBuff buffs;
    buffs.add_buff()->set_type(pb::SseBuff::AttackImunity);
    // The shield lasts another hour by the server's clock, so it can't run out during the test.
    buffs.mutable_buff(0)->set_expire(static_cast<int>(ServerTimeData->serverNowTimeS()) + 3600);
    tell(buffs);
    battle.record.mutable_info()->set_type(Record::City_Vs_HelpDefned);
    battle.record.mutable_info()->set_behelpdefendname("Wilhelmina W");
    show();
    picture("helped", "You attacked the city of Wilhelmina W, which Hroald defended. Victory!");
    tap(attackButton);
    tell<pb::SseBattleGrid>("userName: 'Hroald'");
    // The server has answered, but the army window has to wait until the player agrees to lose his
    // shield.
    EXPECT_FALSE(DialogManager->find<Army2War>());
    picture("shield", "Your city is under a shield at the moment.");
    tap("queding");
    EXPECT_TRUE(DialogManager->find<Army2War>());
    EXPECT_FALSE(DialogManager->find<BattleReportWindow>());
}

TEST_P(BattleReportTest, EndsWithItsLetter) {
    show();
    tap(removeButton);
    EXPECT_FALSE(MailData->find(7));
    EXPECT_FALSE(DialogManager->find<BattleReportWindow>());
    // The letter is gone, so asking for it by its id must not leave an empty report on the screen.
    open<BattleReportWindow>({.letter = 7});
    EXPECT_FALSE(DialogManager->find<BattleReportWindow>());
}

}  // namespace
}  // namespace korvalt
