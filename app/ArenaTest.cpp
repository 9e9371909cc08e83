// Two lords fight for a place in the arena, and one takes revenge. Pictures of it: build/pictures/road_*.png.
#include "app/testing/AgreementTest.h"
#include "app/testing/EachServer.h"
#include "base/testing/AtHour.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/PvpData.h"
#include "game/challenge/RankInfoWindow.h"
#include "server/Lists.h"
#include "server/rules/Leadership.h"
#include "server/testing/Client.h"
#include "server/testing/Riches.h"
#include "state/StarMapData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class ArenaTest : public EachServer<AgreementTest> {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        bell.enterGame("Bell");
        for (const std::string& name : {lord, std::string("Bell")}) server->change(name, server::enrich);
        expectTheSame("the beginning");
        DialogManager->closeAll(true);  // the window about his new level
        pilot.wait(0.6f);
    }

    // Sends all that the player has, and waits until he has left the battle.
    void sendArmy(const std::string& name) {
        road.waitFor("TextButton_zuidazhanli");
        pilot.tap("TextButton_zuidazhanli");
        pilot.tap("TextButton_jingong");
        road.waitFor("skipBtn");
        road.open("skipBtn", "qudingButton");
        road.picture(name);
        pilot.tap("qudingButton");
        road.waitUntil("the end", [] { return !DialogManager->find<SceneBattle>(); });
        StarMapData->look();  // for the star stones that he has won, as their window does
    }
    // Gives a lord enough soldiers for all six places, of a kind that the other lord lacks.
    void raise(const std::string& name, int soldier) {
        server->change(name, [=](server::Player& player) {
            server::add(player.mutable_soilder()->mutable_idle(), soldier, 20'000);
        });
    }
    void bellAttacks() {
        raise("Bell", catapults);
        const server::Player attacker = server->player("Bell");
        const auto& general = *attacker.general().general().rbegin();
        pb::SceArenaAttack attack;
        attack.set_targetuid(Config->uid());
        attack.set_general(general.id());
        for (int i = 0; i < 6; ++i) {
            auto& slot = *attack.add_soilder();
            slot.set_index(catapults);
            slot.set_num(server::soldiersLedBy(attacker, general));
        }
        bell.send(attack);
        const auto answer = bell.next<pb::SseArenaAttack>();
        EXPECT_EQ(answer.result(), 0);
        EXPECT_TRUE(answer.battle().info().attackerwin());
    }
    // The lord's place in the ranking that Bell gets; 0 when he isn't in it.
    int placeOf(const std::string& name) {
        pb::SceArenaRankLoad page;
        page.set_length(100);
        bell.send(page);
        const auto ranking = bell.next<pb::SseArenaRankLoad>();
        for (const auto& item : ranking.rankitem())
            if (item.name() == name) return item.rank();
        return 0;
    }

    static constexpr int catapults = 40004, betterOnes = 40005;
    const AtHour noon{12, std::time(nullptr)};
    server::Client bell{server.address()};
};

INSTANTIATE_TEST_SUITE_P(Servers, ArenaTest, eachServer, testing::PrintToStringParamName());

TEST_P(ArenaTest, TwoLordsFightForAPlaceAndOneTakesRevenge) {
    openWindow("PvpWindow");
    road.waitFor("item1/btn_battle");
    EXPECT_EQ(PvpData->place(), 0);
    // The first attack is refused, and the lord tries again.
    server->misbehave([](server::Mischief& mischief) { mischief.refuse = 200; });
    road.open("item3/btn_battle", "TextButton_zuidazhanli");
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_jingong");
    road.waitFor("queding");
    pilot.tap("queding");
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });
    pilot.wait(0.5f);
    road.open("item3/btn_battle", "TextButton_zuidazhanli");
    sendArmy("arena_won");
    road.waitUntil("his place", [] { return PvpData->place() > 0; });
    EXPECT_EQ(PvpData->place(), placeOf(lord));
    expectTheSame("after the first fight");

    bellAttacks();
    EXPECT_LT(placeOf("Bell"), placeOf(lord));
    road.open("btn_battleInfo", "btn_revenge");
    road.picture("arena_reports");
    raise(lord, betterOnes);
    expectTheSame("with better soldiers");
    pilot.tap("btn_revenge");
    sendArmy("arena_avenged");
    road.waitUntil("his revenge", [&] { return !pilot.sees("btn_revenge"); });
    EXPECT_LT(placeOf(lord), placeOf("Bell"));
    EXPECT_EQ(PvpData->place(), placeOf(lord));
    EXPECT_EQ(StarMapData->starStones(), server->player(lord).star_map().starstone());
    pilot.tap("btn_close");
    pilot.wait(0.5f);
    road.open("btn_rank", "btn_look");
    road.picture("arena_ranking");
    road.open("btn_look", "tf_hero_name");
    road.picture("arena_lord");
    const auto& profile = *DialogManager->find<RankInfoWindow>();
    EXPECT_GT(std::ranges::count(PvpData->ranking(), profile.textOf("tf_name"), &Fighter::name), 0);
    expectTheSame("the end");
}

}  // namespace
}  // namespace korvalt
