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
        if (uid == own && answer) server.send(*answer);
        for (const auto& [reader, news] : world_.takeNews())
            if (reader == own) server.send(*news);
    }
    void fight(const char* uid, const std::string& rival, int soldiers, int revenge = 0) {
        pb::SceArenaAttack request;
        request.set_targetuid(rival);
        request.set_revengeid(revenge);
        request.set_general(world_.find(uid)->general().general().rbegin()->id());
        for (const int kind : {10003, 20003, 30003}) {
            auto& slot = *request.add_soilder();
            slot.set_index(kind);
            slot.set_num(soldiers);
        }
        answer(request, uid);
        DialogManager->close<SceneBattle>();
        pilot.wait(0.5f);
    }
    void pass(int seconds) {
        ServerTimeData->reset(ServerTimeData->serverNowTimeS() + seconds);
        world_.pass(static_cast<int>(ServerTimeData->serverNowTimeS()));
    }
    template <class Window>
    bool waits(ArenaModel::Order order) {
        return DialogManager->find<Window>() && !PvpData->orders.free(order);
    }

    static constexpr const char *own = "100000001", *bell = "100000002";

    const AtHour noon_{12};
    server::World world_{static_cast<int>(ServerTimeData->serverNowTimeS())};
};

INSTANTIATE_TEST_SUITE_P(Screens, PvpWindowTest, allScreens(), screenName);

TEST_P(PvpWindowTest, OffersRivalsAndCountsTheRest) {
    open<PvpWindow>(WindowTarget());
    pilot.wait(0.5f);
    picture("awaited");
    pilot.wait(16);
    picture("refused");
    pilot.tap("again");
    EXPECT_EQ(asked("SceArena"), 2) << "the first answer is lost";
    answer(pb::SceArena());
    picture("new");
    pilot.tap("btn_desc");
    picture("rules");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);

    for (int i = 0; i < 3; ++i) fight(own, PvpData->rivals()[0].uid, 250);
    pb::SseArena resented;
    resented.CopyFrom(*world_.answer(*world_.find(own), pb::SceArena()));
    resented.add_enemy(PvpData->rivals()[1].uid);
    server.send(resented);
    EXPECT_TRUE(pilot.sees("item2/type"));
    picture("tired");
    EXPECT_FALSE(PvpData->mayFight());
    pilot.tap("item1/btn_battle");
    picture("end_rest");
    pilot.tap("quxiao");
    pass(61);
    pilot.wait(0.5f);
    pilot.tap("btn_add");
    pilot.wait(0.5f);
    pilot.tap("queding");
    EXPECT_EQ(asked("SceArenaBuy"), 1);
    EXPECT_FALSE(pilot.get<engine::Button>("btn_add").enabled()) << "nothing is paid twice";
    pb::SceArenaBuy rest;
    rest.set_type(pb::SceArenaBuy::ArenaBuyT_Time);
    answer(rest);
    EXPECT_EQ(PvpData->wait(), 0);
    pilot.wait(0.5f);
    pilot.tap("btn_buy");
    picture("buy");
    pilot.tap("quxiao");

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
    fight(bell, "24", 250);
    fight(own, "1", 250);
    open<PvpRankWindow>(WindowTarget());
    pilot.wait(0.5f);
    pb::SceArenaRankLoad page;
    page.set_length(10);
    answer(page);
    picture("ranking",
            "rank1 icon_quality hero_icon Ursula Ironpot Score 5001 View "
            "rank2 icon_quality hero_icon Master Mumble Score 4956 View");
    ASSERT_EQ(PvpData->ranking().size(), 10u);

    for (const std::string& uid : {std::string(bell), std::string("24"), std::string(own)}) {
        auto& window = open<RankInfoWindow>(uid);
        pilot.wait(0.5f);
        pb::SceArenaMarchLoad request;
        request.set_uid(uid);
        answer(request);
        picture("profile_" + uid);
        EXPECT_EQ(window.get<engine::Button>("btn_battle").enabled(), uid != own);
        window.close();
        pilot.wait(0.5f);
    }
    open<RewardWindow>();
    picture("rewards");
    pilot.fling("ScrollView", {0, 600});
    picture("rewards_more");
}

TEST_P(PvpWindowTest, ReportsLetALostDefenceBeAvenged) {
    open<BattleReport>();
    pilot.wait(0.5f);
    answer(pb::SceArenaHistoryLoad());
    picture("no_reports");
    fight(own, "2", 60);
    fight(bell, own, 250);
    pass(500);
    for (int i = 0; i < 2; ++i) answer(pb::SceArenaHistoryLoad());
    const auto reports = PvpData->reports();
    ASSERT_EQ(reports.size(), 2u) << "each is listed once";
    picture("reports");
    pilot.tap("btn_revenge");
    pilot.wait(0.5f);
    ASSERT_TRUE(DialogManager->find<Army2War>());
    DialogManager->find<Army2War>()->close();

    fight(own, bell, 1, reports[0]->id());
    EXPECT_EQ(asked("SceArenaHistoryLoad"), 2) << "the window, and a revenge that fails";
    answer(pb::SceArenaHistoryLoad());
    EXPECT_EQ(PvpData->reports().size(), 3u);
    EXPECT_FALSE(PvpData->isAvenged(reports[0]));
    fight(own, bell, 250, reports[0]->id());
    EXPECT_EQ(asked("SceArenaHistoryLoad"), 3);
    answer(pb::SceArenaHistoryLoad());
    EXPECT_TRUE(PvpData->isAvenged(reports[0]));
    picture("avenged");
    EXPECT_FALSE(pilot.sees("btn_revenge"));

    PvpData->restoreOriginal();
    PvpData->askForReports();
    EXPECT_EQ(PvpData->reports().size(), 4u) << "from the player's file";
    Config->setUid("100000003");
    PvpData->restoreOriginal();
    PvpData->askForReports();
    EXPECT_TRUE(PvpData->reports().empty()) << "the next player sees none of it";
}

}  // namespace
}  // namespace korvalt
