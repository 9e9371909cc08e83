/*
 * Checks scouting through whole requests: the helpers fill in a tile's coordinates, send the
 * request and read the newest letter or the gold left. One test covers a city and its refusals,
 * the other a resource point, first with its guard and then with a lord's army on it.
 */
#include <gmock/gmock.h>

#include "server/Lists.h"
#include "server/rules/WorldMap.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class ScoutingTest : public RulesTest {
protected:
    template <class Request>
    Refusal scout(const Land::Tile& tile, Request request = {}) {
        request.set_x(tile.x());
        request.set_y(tile.y());
        return ask(request);
    }
    Refusal scoutCity(const Land::Tile& tile, const std::string& uid) {
        pb::SceDetectUserCity request;
        request.set_uid(uid);
        return scout(tile, request);
    }
    // The newest letter stands last, so this reads the latest report and needs at least one
    // letter.
    const pb::PB_Mail::Mail_DetectReport& report() const { return player.letter().rbegin()->detectreport(); }
    std::int64_t gold() const { return find(player.resource().res(), pb::SseResource::GOLD)->base(); }
    // Takes the first match in the order in which look lists the tiles, without measuring
    // distance. If nothing matches, an empty tile comes back.
    Land::Tile nearest(pb::SseBattleField::Type type) {
        for (const Land::Tile& tile : look(player.region(), {20, 20, 60, 60}))
            if (tile.type() == type && tile.level() < 20 && tile.uid() != player.uid()) return tile;
        return {};
    }
};

TEST_F(ScoutingTest, TellsWhatWaitsAtACity) {
    const Land::Tile city = nearest(pb::SseBattleField::CITY);
    const std::int64_t before = gold();
    // A wrong uid must be refused before payment, which the unchanged gold shows.
    EXPECT_EQ(scoutCity(city, "somebody else"), Refusal::Gone);
    EXPECT_EQ(gold(), before);
    EXPECT_EQ(scoutCity(city, city.uid()), none);
    EXPECT_LT(gold(), before);
    EXPECT_EQ(report().uid(), city.uid());
    EXPECT_EQ(report().name(), city.name());
    EXPECT_EQ(report().level(), city.level());
    EXPECT_EQ(report().soilder_size(), 6);
    EXPECT_GT(report().generaltypeid(), 0);
    ASSERT_EQ(report().resource_size(), 5);
    EXPECT_GT(report().resource(0).num(), 0);

    const Land::Tile own = tileAt(player, player.march().x(), player.march().y());
    EXPECT_EQ(scoutCity(own, player.uid()), Refusal::Impossible);
    // With no gold left the request fails at the payment, and the equal number of letters proves
    // that no report was written.
    find(player.mutable_resource()->mutable_res(), pb::SseResource::GOLD)->set_base(0);
    const int letters = player.letter_size();
    EXPECT_EQ(scoutCity(city, city.uid()), Refusal::Resources);
    EXPECT_EQ(player.letter_size(), letters);
}

TEST_F(ScoutingTest, TellsWhoHoldsAResourcePoint) {
    const Land::Tile point = nearest(pb::SseBattleField::RESOURCE);
    EXPECT_EQ(scout<pb::SceDetectBattleGrid>(point), none);
    EXPECT_EQ(report().uid(), "0");
    EXPECT_EQ(report().restype(), point.res());
    EXPECT_GT(report().generaltypeid(), 0) << "who leads the guard";
    EXPECT_EQ(report().name(), "");

    // Nothing but the march below ties Bell to the point: its state and coordinates have to be
    // enough for the scout to find her there.
    Player& holder = world.admit("2", 1, "Bell");
    auto& march = *holder.mutable_march()->add_march();
    march.set_id(2);
    march.set_state(pb::SseMarch::AttackResourceDig);
    march.set_x(point.x());
    march.set_y(point.y());
    march.set_generaltypeid(40001);
    // The army needs a load here, or the check for an empty resource list would prove nothing.
    march.add_resource()->set_num(77);
    EXPECT_EQ(scout<pb::SceDetectBattleGrid>(point), none);
    EXPECT_EQ(report().name(), "Bell");
    EXPECT_EQ(report().generaltypeid(), 40001);
    EXPECT_EQ(report().resource_size(), 0) << "scouts don't see what the army has gathered";
    EXPECT_EQ(scout<pb::SceDetectBattleGrid>({}), Refusal::Impossible) << "an empty tile";
}

}  // namespace
}  // namespace korvalt::server
