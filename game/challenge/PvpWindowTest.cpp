/*
 * Plays the arena's windows on all screens against a server::World that lives in the test. What a
 * window asks is only counted, not answered: a test calls answer() with a request of its own, the
 * world rules on it, and the reply and news for the player go to the client. Leaving out that call
 * is how a lost answer is tested. Fights change the world and the client alike, so later steps in
 * a test build on the places, scores and reports of earlier ones.
 */
#include "game/challenge/PvpWindow.h"

#include "base/Config.h"
#include "base/testing/AtHour.h"
#include "engine/Button.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/BattleReport.h"
#include "game/challenge/PvpRankWindow.h"
#include "game/challenge/RankInfoWindow.h"
#include "game/challenge/RewardWindow.h"
#include "game/march/Army2War.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

// The local server's own rules answer here. Another lord, Bell, fights in the arena too.
class PvpWindowTest : public OnAllScreens<LordTest> {
protected:
    PvpWindowTest() : OnAllScreens("arena") {
        Config->setUid(own);
        world_.admit(own, 1, "Ada");
        world_.admit(bell, 1, "Bell the Bold");
        world_.attempt([&] {
            for (const char* uid : {own, bell}) server::enrich(*server::world().find(uid));
        });
    }

    template <class Request>
    void answer(const Request& request, const char* uid = own) {
        const auto answer = world_.answer(*world_.find(uid), request);
        // Bell's requests change the world, but his replies and news are dropped. The client
        // learns of his deeds only through the news addressed to the player.
        if (uid == own && answer) server.send(*answer);
        for (const auto& [reader, news] : world_.takeNews())
            if (reader == own) server.send(*news);
    }
    void fight(const char* uid, const std::string& rival, int soldiers, int revenge = 0) {
        pb::SceArenaAttack request;
        request.set_targetuid(rival);
        request.set_revengeid(revenge);
        request.set_general(world_.find(uid)->general().general().rbegin()->id());
        // The same number goes into each of three slots, so 250 stands for 750 soldiers in all.
        // The slot's index carries the kind of soldier.
        for (const int kind : {10003, 20003, 30003}) {
            auto& slot = *request.add_soilder();
            slot.set_index(kind);
            slot.set_num(soldiers);
        }
        answer(request, uid);
        // A battle scene left open would cover the window that the test goes on to tap.
        DialogManager->close<SceneBattle>();
        pilot.wait(0.5f);
    }
    void pass(int seconds) {
        // The client's clock moves first, and the world is then set to the same second, so that
        // both agree on when a wait ends.
        ServerTimeData->reset(ServerTimeData->serverNowTimeS() + seconds);
        world_.pass(static_cast<int>(ServerTimeData->serverNowTimeS()));
    }
    template <class Window>
    bool waits(ArenaModel::Order order) {
        // The window must still be open as well, so a window that closed itself doesn't pass for
        // one that waits.
        return DialogManager->find<Window>() && !PvpData->orders.free(order);
    }

    static constexpr const char *own = "100000001", *bell = "100000002";

    // Members are initialised in this order: the hour has to be set before the world takes its
    // starting time from the clock.
    const AtHour noon_{12};
    server::World world_{static_cast<int>(ServerTimeData->serverNowTimeS())};
};

INSTANTIATE_TEST_SUITE_P(Screens, PvpWindowTest, allScreens(), screenName);

TEST_P(PvpWindowTest, OffersRivalsAndCountsTheRest) {
    open<PvpWindow>(WindowTarget());
    pilot.wait(0.5f);
    picture("awaited", "One moment…");
    // Sixteen seconds outlast the time allowed for an answer, so the window offers to ask again.
    // That tap sends the second SceArena.
    pilot.wait(16);
    picture("refused", "The server hasn't answered Ask again");
    pilot.tap("again");
    EXPECT_EQ(asked("SceArena"), 2) << "the first answer is lost";
    answer(pb::SceArena());
    picture("new",
            "Your place unranked None yet Score 3000 Fighter info Power 203K Won 0 Lost 0 In a row 0 "
            "Challenges 5 left … Greenlinden Place 36 Power 23,211 Fight");
    pilot.tap("btn_desc");
    picture("rules");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);

    // The first rival is read anew in each round, since an answer may bring other rivals. Three
    // fights take the challenges from 5 to 2.
    for (int i = 0; i < 3; ++i) fight(own, PvpData->rivals()[0].uid, 250);
    // An enemy is added by hand to a real reply. It is rivals()[1], which the window shows in
    // item2.
    pb::SseArena resented;
    resented.CopyFrom(*world_.answer(*world_.find(own), pb::SceArena()));
    resented.add_enemy(PvpData->rivals()[1].uid);
    server.send(resented);
    EXPECT_TRUE(pilot.sees("item2/type"));
    picture("tired",
            "Your place 36 Score 3035 Fighter info Power 203K Won 1 Lost 2 In a row 0 Challenges 2 left Buy "
            "Rest 29:59 End gem_small 30 … Sour Sybil Place 32 Power 33,000 Enemy Fight");
    EXPECT_FALSE(PvpData->mayFight());
    // While he has to rest, the fight button leads to the question about ending the rest, not to
    // the march.
    pilot.tap("item1/btn_battle");
    picture("end_rest", "It takes 30 of your gems,");
    pilot.tap("quxiao");
    pass(61);
    pilot.wait(0.5f);
    pilot.tap("btn_add");
    pilot.wait(0.5f);
    pilot.tap("queding");
    EXPECT_EQ(asked("SceArenaBuy"), 1);
    EXPECT_FALSE(pilot.get<engine::Button>("btn_add").enabled()) << "nothing is paid twice";
    // This stands for the order that the window has just sent; its reply ends the rest.
    pb::SceArenaBuy rest;
    rest.set_type(pb::SceArenaBuy::ArenaBuyT_Time);
    answer(rest);
    EXPECT_EQ(PvpData->wait(), 0);
    pilot.wait(0.5f);
    pilot.tap("btn_buy");
    picture("buy", "It takes 10 of your gems. With VIP 5 you can buy 5 more today.");
    pilot.tap("quxiao");

    // Five minutes let the wait for other rivals run out, and the 1.5 seconds give the window's
    // update, once a second, time to enable the button.
    pass(300);
    pilot.wait(1.5f);
    pilot.tap("btn_refresh");
    EXPECT_TRUE(waits<PvpWindow>(ArenaModel::Rivals));
    pilot.wait(16);
    server.send(pb::SseHeartBeat());
    EXPECT_FALSE(waits<PvpWindow>(ArenaModel::Rivals)) << "the answer is lost";
    pilot.tap("item3/btn_battle");
    EXPECT_TRUE(DialogManager->find<Army2War>());
}

TEST_P(PvpWindowTest, TellsWhoIsTheBestAndWhatPlacesBring) {
    // A lord has no place before his first fight, so both fight once before the ranking is looked
    // at.
    fight(bell, "24", 250);
    fight(own, "1", 250);
    open<PvpRankWindow>(WindowTarget());
    pilot.wait(0.5f);
    pb::SceArenaRankLoad page;
    page.set_length(10);
    answer(page);
    picture("ranking",
            "first npc_24 Ursula Ironpot Score 5001 View second npc_23 Master Mumble Score 4956 View third "
            "npc_22 Quiet Quentin Score 4912 View 4 npc_21");
    ASSERT_EQ(PvpData->ranking().size(), 10u);

    // One of each sort: another lord, a robot, and the player himself, whose profile must not
    // offer a fight.
    const std::pair<std::string, const char*> profiles[] = {
        {bell,
         "Bell the Bold close Level 45 Power 203K … Won in a row: 0 skill_1 Best skill Level 7 All skills "
         "84"},
        {"24", "Ursula Ironpot close Level 49 Power 1.8M Alliance: none Won in a row: 1"},
        {own, "Ada close Level 45 … Won in a row: 1 … Isaura Venn Hero · Level 30 zb_10001 +3 zb_10002 +6"}};
    for (const auto& [uid, words] : profiles) {
        auto& window = open<RankInfoWindow>(uid);
        pilot.wait(0.5f);
        pb::SceArenaMarchLoad request;
        request.set_uid(uid);
        answer(request);
        picture("profile_" + uid, words);
        EXPECT_EQ(window.get<engine::Button>("btn_battle").enabled(), uid != own);
        window.close();
        pilot.wait(0.5f);
    }
    // His one victory brought 20 points on top of the 3000 that he began with, hence the score of
    // 3020.
    open<RewardWindow>();
    picture("rewards",
            "You stand in place 46. 1 gem x60 prestige x200 2–3 gem x45 prestige x150 … Your score is 3020: "
            "Fighter.");
    pilot.fling("ScrollView", {0, 600});
    picture("rewards_more", "Gladiator 3200–3499 item_40001 8–16");
    pilot.wait(1);  // until the list rests
    // Many rows have an "icon1", so the last one is reached through the list itself, whose rows
    // count from 1.
    const auto* bands = dynamic_cast<ListPanel*>(pilot.get<Widget>("ScrollView").children().front().get());
    pilot.tap(&bands->row(bands->count()).get("icon1"));
    picture("reward", "Number: 14–28 … How many you get, from 14 to 28, is left to chance.");
}

TEST_P(PvpWindowTest, ReportsLetALostDefenceBeAvenged) {
    open<BattleReport>();
    pilot.wait(0.5f);
    answer(pb::SceArenaHistoryLoad());
    picture("no_reports", "No fights lately");
    fight(own, "2", 60);
    fight(bell, own, 250);
    // 500 seconds are 8 full minutes, which is the age that both reports show.
    pass(500);
    // The same history comes twice. Reports are kept by id, so the second answer adds nothing.
    for (int i = 0; i < 2; ++i) answer(pb::SceArenaHistoryLoad());
    // This list stays as it is while the model's grows, so reports[0] remains Bell's victory, the
    // latest of the first two.
    const auto reports = PvpData->reports();
    ASSERT_EQ(reports.size(), 2u) << "each is listed once";
    picture("reports",
            "no Defeat 8 min ago Bell the Bold has beaten you. Score -22, places -1 Watch Revenge yes "
            "Victory 8 min ago You have beaten Moll Sixpence. Score +27, places +4 Watch");
    pilot.tap("btn_revenge");
    pilot.wait(0.5f);
    ASSERT_TRUE(DialogManager->find<Army2War>());
    DialogManager->find<Army2War>()->close();

    // One soldier of each kind is meant to lose. Even so, a fight for revenge makes the client ask
    // for the reports, while the plain fight after it doesn't: the count goes from 2 to 3 only
    // with the second revenge.
    fight(own, bell, 1, reports[0]->id());
    EXPECT_EQ(asked("SceArenaHistoryLoad"), 2) << "the window, and a revenge that fails";
    answer(pb::SceArenaHistoryLoad());
    EXPECT_EQ(PvpData->reports().size(), 3u);
    fight(own, bell, 250);
    answer(pb::SceArenaHistoryLoad());
    EXPECT_FALSE(PvpData->isAvenged(reports[0])) << "he has won, but not for that defeat";
    fight(own, bell, 250, reports[0]->id());
    EXPECT_EQ(asked("SceArenaHistoryLoad"), 3);
    answer(pb::SceArenaHistoryLoad());
    EXPECT_TRUE(PvpData->isAvenged(reports[0]));
    picture("avenged",
            "no Defeat 8 min ago Bell the Bold has beaten you. Score -22, places -1 Watch no Defeat … Bell "
            "the Bold was stronger than you. Score -19, no better place");
    EXPECT_FALSE(pilot.sees("btn_revenge"));

    // No answer is given after this, so the five reports, two old and three new, can come only
    // from the file.
    PvpData->restoreOriginal();
    PvpData->askForReports();
    EXPECT_EQ(PvpData->reports().size(), 5u) << "from the player's file";
    EXPECT_TRUE(PvpData->isAvenged(reports[0]));
    pb::SseArenaHistoryLoad older;
    // 90,000 seconds are 25 hours, so this report is more than a day old.
    older.add_historylist()->set_time(static_cast<int>(ServerTimeData->serverNowTimeS()) - 90'000);
    server.send(older);
    EXPECT_EQ(PvpData->reports().size(), 6u) << "whatever the server tells is shown";
    // The uid changes before the reports are read again, as the files belong to a player.
    Config->setUid("100000003");
    PvpData->restoreOriginal();
    PvpData->askForReports();
    EXPECT_TRUE(PvpData->reports().empty()) << "the next player sees none of it";
}

}  // namespace
}  // namespace korvalt
