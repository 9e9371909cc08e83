/*
 * Plays the evening of the giant on several screens: the delayed window with its ranking, and the
 * popup on the map. The tests feed in the server's answers by hand and check what the model and
 * the windows make of them. The last test needs no window and checks where the giant's hours begin
 * and end.
 */
#include "game/activity/GiantHunt/SaveHero.h"

#include "base/testing/AtHour.h"
#include "game/activity/ActivitiesManager.h"
#include "game/activity/GiantHunt/SaveHeroModel.h"
#include "game/activity/RankRewards.h"
#include "game/main/MainScreen.h"
#include "game/march/Army2War.h"
#include "game/testing/ActivityTest.h"
#include "game/world/worldBoss.h"

namespace korvalt {
namespace {

class SaveHeroTest : public OnAllScreens<ActivityTest> {
protected:
    SaveHeroTest() : OnAllScreens("giant") {}

    using GameTest::tell;
    using LordTest::tell;

    // As the list of activities does.
    static void ask() { ActivityManager::openActivity(DBCManager->get("Activity", ActivityId::GiantHunt)); }
    SaveHero* shown() const { return DialogManager->find<SaveHero>(); }

    // Sets the clock to an hour within the giant's hours; otherwise isFlash() would be false and
    // the find button grey.
    const AtHour evening_{20};
};

INSTANTIATE_TEST_SUITE_P(Screens, SaveHeroTest, allScreens(), screenName);

TEST_P(SaveHeroTest, ShowsWhoIsBestOnceThatIsKnown) {
    EXPECT_TRUE(SaveHeroModel->isFlash());
    ask();
    // Two taps send two requests, but the second callback takes the place of the first.
    ask();
    EXPECT_EQ(asked("SceWorldBossRankLoad"), 2);
    tell<pb::SseWorldBossRankList>("result: 1");
    EXPECT_FALSE(shown());
    // A lone entry is the player's own and is taken off the list, so the window opens with nobody
    // in the ranking.
    tell<pb::SseWorldBossRankList>("rankList { name: 'Ada' }");
    ASSERT_TRUE(shown());
    EXPECT_FALSE(SaveHeroModel->isFlash()) << "seen today";
    picture("nobody", "Nobody has attacked him yet.");
    EXPECT_TRUE(pilot.sees("Panel_shuoming"));

    tell<pb::SseWorldBossRankList>(
        "rankList { name: 'Thornwick of the Long Hollow' unionName: 'The Elm Circle' rank: 1 score: 12480 }"
        "rankList { name: 'Ada' rank: 2 score: 913 } rankList { name: 'Ada' rank: 2 score: 913 }");
    EXPECT_FALSE(pilot.sees("Panel_shuoming"));
    EXPECT_EQ(shown()->textOf("Panel2/score"), "913");
    EXPECT_EQ(shown()->textOf("Panel3/name"), "-")
        << "the last line is the player's own, not the third place";
    picture("ranking",
            "Your points: 913 Your place: 2 … first Thornwick of the Long Hollow The Elm Circle 12,480 "
            "second Ada - 913 third - - -");
    pilot.tap("jiangli");
    picture("rewards", "Place 1 zb_40010 Crown Helm x1 Place 2 zb_40005 Dragonscale Armour x1");
    pilot.tap("yingling_guizexq");
    // Gives the list of rewards time to close before it is looked for.
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<RankRewards>());
    pilot.tap("guize");
    picture("rules");

    Config->dispather.send(stateComing);  // another player logs in
    SaveHeroModel->restoreOriginal();
    EXPECT_EQ(SaveHeroModel->selfScore(), 0);
}

TEST_P(SaveHeroTest, TellsOnTheMapHowHeIs) {
    enter();
    Ui->toWorld();
    // The popup gets its tile from this request.
    SaveHeroModel->load({120, 45});
    // A refused answer returns before met is emitted, so no popup comes.
    tell<pb::SseWorldBossLoad>("result: 16001");
    EXPECT_FALSE(DialogManager->find<worldBoss>());
    tell<pb::SseWorldBossLoad>("id: 1 hp: 640000 rank: 2 score: 913");
    // Two answers emit met twice; at the end no second popup may be left over.
    tell<pb::SseWorldBossLoad>("id: 1 hp: 630000 rank: 2 score: 913");
    ASSERT_TRUE(DialogManager->find<worldBoss>());
    picture("popup", "63% 630,000/1,000,000 Your points 913 Place 2 He sits at (120, 45)");
    EXPECT_EQ(DialogManager->find<worldBoss>()->textOf("zuobiao"), "(120, 45)");
    pilot.tap("gongji");
    EXPECT_TRUE(DialogManager->find<Army2War>()->target().place.isBoss);
    EXPECT_EQ(DialogManager->find<Army2War>()->target().place.tile, (Tile{120, 45}));
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<worldBoss>()) << "one alone";
}

TEST_F(ActivityTest, HisHoursBeginAndEnd) {
    // The hours come from the table: 20 and 21 lie within them, 19 and 22 outside.
    for (const auto& [hour, isOpen] : {std::pair(19, false), {20, true}, {21, true}, {22, false}}) {
        const AtHour here(hour);
        EXPECT_EQ(GiantHunt::isActivity(), isOpen) << hour;
    }
}

}  // namespace
}  // namespace korvalt
