/*
 * Taps tiles of the world map and checks the popup that follows: its words, the state of its
 * buttons and the requests that reach the server. The fixture first answers the map's question
 * with a small land around the player's city, and a test then sends further messages and reads the
 * labels again. Order counts: a tap closes the open dialogs and forgets what was told about a
 * lord, so such answers must come after the tap.
 */
#include "game/world/TilePopup.h"

#include "base/GameData.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "game/march/Army2War.h"
#include "game/shop/Relocation.h"
#include "game/world/QGAlert.h"
#include "game/world/testing/WorldTest.h"
#include "protocol/union.pb.h"
#include "state/StorageData.h"

namespace korvalt {
namespace {

// gold is the lower left of four tiles; large() also fills (42, 15), (41, 16) and (42, 16).
// freeLand gets no entry and so stays empty.
constexpr Tile thornwick{41, 14}, elmstead{39, 14}, mine{39, 11}, gold{41, 15}, held{39, 12},
    freeLand{41, 12};
// The popup's main button keeps this name on different tiles: on a foreign city it attacks, on
// free land it moves the player's city.
constexpr const char *attackButton = "TextButton_gongji", *scoutButton = "TextButton_zhencha";

class TilePopupTest : public WorldTest {
protected:
    explicit TilePopupTest(engine::StageSettings settings = {}) : WorldTest(settings) {
        // The uids tie the entries together: '7' is the uid that WorldTest gives the player, so
        // Ravenmoor and the gold mine are his, and '9' makes the lord of Elmstead the holder of
        // the point at (39, 12).
        std::vector<std::string> land{
            "x: 40 y: 12 type: CITY uid: '7' name: 'Ravenmoor' level: 24",
            "x: 41 y: 14 type: CITY uid: '8' name: 'Thornwick' level: 15",
            "x: 39 y: 14 type: CITY uid: '9' name: 'Elmstead' level: 6 protect: true",
            "x: 39 y: 11 type: RESOURCE res: 4035", "x: 39 y: 12 type: RESOURCE res: 1035 uid: '9'"};
        for (const std::string& quarter : large(gold, "type: RESOURCE res: 5040 uid: '7'"))
            land.push_back(quarter);
        tellLand(land);
    }
    // Closes earlier dialogs first, so that they neither catch the tap nor answer later lookups.
    // The tile must be in sight, since its point is counted from where the camera stands.
    void tap(Tile tile) {
        DialogManager->closeAll(true);
        pilot.wait(1.2f);
        pilot.tap(pointOf(tile));
        pilot.wait(0.5f);
    }
    // Plays the server's answer about the lord of a tile. An empty lord leaves just the
    // coordinates, which the popup takes to mean that the city is gone.
    void tellLord(Tile tile, const std::string& lord) {
        tell<pb::SseBattleGrid>("x: " + std::to_string(tile.x) + " y: " + std::to_string(tile.y) + " " +
                                lord);
    }
    std::string textOf(const char* label) { return pilot.get<engine::Label>(label).text(); }
    void press(const char* button) {
        pilot.tap(button);
        pilot.wait(0.5f);
    }
};

class TilePopupScreensTest : public OnAllScreens<TilePopupTest> {
protected:
    TilePopupScreensTest() : OnAllScreens("tile") {}
};
INSTANTIATE_TEST_SUITE_P(Screens, TilePopupScreensTest, allScreens(), screenName);

// The panel must not cover the tile it tells of, so their frames on the screen may not meet. The
// marches told between the calls of show change what the later tiles offer.
TEST_P(TilePopupScreensTest, LeavesTheTileInSight) {
    const auto show = [this](Tile tile, const std::string& name, const std::string& words) {
        tap(tile);
        // Power and union are not in the land entry; they come with this answer. 1234567 is then
        // shown as 1.23M.
        if (name == "city")
            tellLord(tile,
                     "userName: 'Thornwick' userLevel: 15 userPower: 1234567 userUnionName: 'Thorn Pact'");
        picture(name, words);
        EXPECT_FALSE(pilot.get<Widget>("contentPanel").screenFrame().meets(world().frameOf(tile))) << name;
    };
    show(home, "own", "juewei1_5 Ravenmoor (Level 24) close (40, 12) Enter");
    show(thornwick, "city", "Thornwick (Level 15) close Thorn Pact (41, 14) Power 1.23M attack Attack");
    show(mine, "point", "Iron Mine (Level 35) close (39, 11) Guards: 534 attack");
    // Ten minutes before the server's time, in seconds, so that the gathering has lasted a while
    // and there is an amount to tell.
    const std::string now = std::to_string(ServerTimeData->serverNowTimeS() - 600);
    tell<pb::SseMarch>(
        "x: 40 y: 12 march { id: 2 state: AttackResourceDig x: 41 y: 15 targetRes: 5040 start: " + now +
        " reach: 2000000000 soilder { index: 10003 num: 400 } }");
    show(gold, "gold", "Gold Mine (Level 40) close (41, 15) Gold gathered: 8000 Call back");
    show(held, "held", "Another lord's army gathers here");
    show(freeLand, "free", "True Map 6 Move here (grey) Not while armies are out.");
    // A message without marches replaces the earlier list. No army is out now, and the same tile
    // lets the city move.
    tell<pb::SseMarch>("x: 40 y: 12");
    show(freeLand, "may_move", "True Map 6 Move here Woods,");
    tap(elmstead);
    press(attackButton);
    picture("horn", "War Horns 9");
}

TEST_F(TilePopupTest, ThePointTellsWhoHoldsItByNow) {
    tell<pb::SseUnion>("selfUnion { id: '5' name: 'Thorn Pact' } job: 1");
    // Looks at the same area again before answering, because tellLand stamps its answer with the
    // number of questions asked so far.
    const auto change = [this](const std::string& holder) {
        WorldData->look(WorldData->area());
        tellLand({"x: 39 y: 11 type: RESOURCE res: 4035 " + holder});
    };
    // This is the one tap on the map in this test. The label has to follow the changes of the land
    // while the popup stays open.
    tap(mine);
    EXPECT_THAT(textOf("holder"), testing::HasSubstr("534"));
    change("uid: '9'");
    EXPECT_EQ(textOf("holder"), phrase("KV_POINT_HELD"));
    // The union is the one told as the player's own at the start, which makes the holder an ally.
    change("uid: '8' unionName: 'Thorn Pact'");
    EXPECT_EQ(textOf("holder"), phrase("KV_POINT_ALLY"));
    press(attackButton);
    EXPECT_FALSE(DialogManager->find<Army2War>()) << "he is asked first";
    pilot.tap(AlertMsg->getConfirm());
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<Army2War>());
}

// What a tap on a city tells and allows, by what is known of it, and of the player.
TEST_F(TilePopupTest, AShieldNeedsAHorn) {
    enum Opens { Army, ForcedArmy, Question, Horn, Refusal };
    // Sets up one case and names what the attack button opened. Buffs and horns are told anew for
    // each case; the empty default clears the buffs of the case before.
    const auto attack = [this](Tile city, const char* lord, const char* buffs = "", int horns = 1) {
        tell<pb::SseBuff>(buffs);
        tell<pb::SseProp>("prop { index: 10016 num: " + std::to_string(horns) + " }");
        tap(city);
        // Without words about the lord no answer is sent, and the popup goes by the land entry
        // alone.
        if (*lord) tellLord(city, std::string("userName: 'Lord' ") + lord);
        press(attackButton);
        if (DialogManager->find<Army2War>()) return Army;
        if (DialogManager->find<QGAlert>()) {
            // The button in the horn's alert has the same name, so a second press agrees to use
            // the horn and must lead on to the army.
            press(attackButton);
            EXPECT_TRUE(DialogManager->find<Army2War>());
            return Horn;
        }
        // Both remaining outcomes are plain messages; a question can be told from a refusal by its
        // cancel button.
        return pilot.sees("quxiao") ? Question : Refusal;
    };
    const std::string later = std::to_string(ServerTimeData->serverNowTimeS() + 600);
    const std::string sounds = "buff { type: ForceAttack expire: " + later + " }",
                      immune = "buff { type: AttackImunity expire: " + later + " }";
    EXPECT_EQ(attack(thornwick, ""), Army);
    EXPECT_EQ(DialogManager->find<Army2War>()->target().place.uid, "8");
    EXPECT_EQ(DialogManager->find<Army2War>()->target().place.tile, thornwick);
    EXPECT_EQ(attack(elmstead, ""), Horn);
    EXPECT_EQ(attack(elmstead, "", "", 0), Refusal);
    // With a ForceAttack buff running, the shield of Elmstead asks for no horn, even when the
    // player has none left.
    EXPECT_EQ(attack(elmstead, "", sounds.c_str(), 0), Army);
    EXPECT_EQ(attack(elmstead, "protect: true newPlayerProtect: true"), Refusal)
        << "not even a horn helps against the protection of newcomers";
    EXPECT_EQ(attack(elmstead, ""), Horn) << "a new tap forgets what the server has told after the last one";
    EXPECT_EQ(attack(elmstead, "protect: false"), Army) << "the shield has ended since";
    EXPECT_EQ(attack(thornwick, "protect: true"), Horn) << "he has got a shield meanwhile";
    // The player's own immunity leads to a question before he attacks a city, but not before he
    // attacks a resource point, as the next case shows.
    EXPECT_EQ(attack(thornwick, "", immune.c_str()), Question);
    EXPECT_EQ(attack(mine, "", immune.c_str()), Army);
    tell<pb::SseUnion>("selfUnion { id: '5' name: 'Thorn Pact' } job: 1");
    EXPECT_EQ(attack(thornwick, "userUnionName: 'Thorn Pact'"), Question) << "he is an ally";
}

TEST_F(TilePopupTest, TellsOfTheLordWhoWasTapped) {
    tap(elmstead);
    tap(thornwick);
    EXPECT_EQ(server.said, "x: 41 y: 14");
    // This late answer belongs to the tile tapped before. It must change nothing in the popup for
    // Thornwick.
    tellLord(elmstead, "userName: 'Elmstead' userLevel: 6 newPlayerProtect: true");
    EXPECT_EQ(textOf("Label_dengji"), phrase("KV_LEVEL_OF", "Thornwick", 15));
    EXPECT_EQ(textOf("xinrenbaohu"), "");
    // The answer is newer than the land entry, so level 16 replaces 15. It names no union, and the
    // popup says so.
    tellLord(thornwick, "userName: 'Thornwick' userLevel: 16 userPower: 900");
    EXPECT_EQ(textOf("Label_dengji"), phrase("KV_LEVEL_OF", "Thornwick", 16));
    EXPECT_EQ(textOf("Label_mengzhu_Clone_Clone_Clone"), phrase("KV_UNION_NO"));

    tap(thornwick);
    // With the city gone, the popup falls back on level 15 from the land entry and turns the
    // attack off.
    tellLord(thornwick, "");
    pilot.picture("tile_gone");
    EXPECT_EQ(textOf("Label_dengji"), phrase("KV_LEVEL_OF", "Thornwick", 15));
    EXPECT_EQ(textOf("xinrenbaohu"), phrase("KV_Relocate_Yet"));
    EXPECT_FALSE(pilot.get<engine::Button>(attackButton).enabled());

    tap(home);
    EXPECT_FALSE(pilot.sees(attackButton));
    press("TextButton_zhencha_Clone");
    EXPECT_EQ(Config->scene, SceneKind::City);
}

TEST_F(TilePopupTest, ScoutsForGoldAndMarks) {
    tap(thornwick);
    press(scoutButton);
    pilot.tap(AlertMsg->getConfirm());
    EXPECT_EQ(server.heard.back(), "SceDetectUserCity");
    // A tap on any of the four tiles of a mine means the mine. This one is the player's own.
    tap({41, 16});
    // The tap went to (41, 16), yet the popup names (41, 15), the tile that stands for the whole
    // mine. The mark below is stored under the same tile.
    EXPECT_EQ(textOf("Label_mengzhu_Clone_Clone"), coordinate(gold));
    EXPECT_FALSE(pilot.sees(scoutButton));
    press("TextButton_shoucang");
    EXPECT_EQ(CollectData->resourcePoints().at(0).target.tile, gold);

    // Leaves the player without gold, so that scouting ends in a message instead of a question.
    tell<pb::SseResource>("res { type: GOLD base: 0 }");
    tap(mine);
    EXPECT_THAT(textOf("holder"), testing::HasSubstr("534")) << "the number of its guards";
    press(scoutButton);
    EXPECT_TRUE(AlertMsg->openBox());
    EXPECT_FALSE(pilot.sees("quxiao")) << "he has too little gold, so there is no question";
}

TEST_F(TilePopupTest, TheCityMovesWhileAllAreAtHome) {
    // Tells of items and armies while the popup is open, and returns whether the city may move. A
    // missing item is reported before armies that are out. The march in state Defend is in each
    // message and does not hold the city back.
    const auto mayMove = [this](int items, const char* armies) {
        tell<pb::SseProp>("prop { index: 30002 num: " + std::to_string(items) + " }");
        tell<pb::SseMarch>(std::string("x: 40 y: 12 march { id: 1 state: Defend } ") + armies);
        EXPECT_EQ(textOf("Label_shuoming"), phrase(!items    ? "KV_EmptyEarth_Map"
                                                   : *armies ? "KV_QIANCHEN_ERROR"
                                                             : "KV_EmptyEarth_More"));
        return pilot.get<engine::Button>(attackButton).enabled();
    };
    tap(freeLand);
    EXPECT_FALSE(mayMove(0, ""));
    EXPECT_FALSE(mayMove(1, "march { id: 2 state: AttackResourceDig x: 39 y: 11 }"));
    EXPECT_TRUE(mayMove(1, ""));
    press(attackButton);
    pilot.tap(AlertMsg->getConfirm());
    EXPECT_EQ(server.said, "rand: false x: 41 y: 12");
    tell<pb::SseMarchRelocate>("x: 41 y: 12");

    // Another lord may have moved there first.
    tap({42, 12});
    // The popup for free land turns into one for the new city without another tap. Its entry has
    // no level, hence the 0.
    tellLand({"x: 42 y: 12 type: CITY uid: '5' name: 'Fast'"});
    EXPECT_EQ(textOf("Label_dengji"), phrase("KV_LEVEL_OF", "Fast", 0));

    // The other map item picks a random place.
    Relocate();
    pilot.wait(0.5f);
    pilot.tap(AlertMsg->getConfirm());
    EXPECT_EQ(server.said, "rand: true");
    // The city has moved to (41, 12), so the marches are told for that place. One army is out, and
    // the item is refused.
    tell<pb::SseMarch>("x: 41 y: 12 march { id: 2 state: AttackResourceDig }");
    Relocate();
    pilot.wait(0.5f);
    EXPECT_EQ(textOf("message"), phrase("KV_Relocate_Fail"));
}

TEST_F(TilePopupTest, HelpsWhomItMayHelp) {
    tap(thornwick);
    EXPECT_FALSE(pilot.sees("TextButton_xiefang"));
    // The switch is shared by the whole program, so the last line turns it off again; otherwise
    // later tests would see the help button.
    ModuleEnabled::HELPDEFENDSE = true;
    tap(thornwick);
    pilot.picture("tile_help");
    // A lord in a union that is not the player's cannot be helped, while below one without a union
    // can.
    tellLord(thornwick, "userName: 'Thornwick' userUnionName: 'Thorn Pact'");
    EXPECT_FALSE(pilot.get<engine::Button>("TextButton_xiefang").enabled());
    tap(thornwick);
    tellLord(thornwick, "userName: 'Thornwick'");
    press("TextButton_xiefang");
    EXPECT_EQ(server.said, "uid: \"8\"");
    // The army dialog waits for the server's check: 206 keeps it closed, 0 opens it.
    tell<pb::SseMarchHelpDefendCheck>("result: 206");
    EXPECT_FALSE(DialogManager->find<Army2War>());
    tell<pb::SseMarchHelpDefendCheck>("result: 0");
    EXPECT_TRUE(DialogManager->find<Army2War>());
    ModuleEnabled::HELPDEFENDSE = false;
}

}  // namespace
}  // namespace korvalt
