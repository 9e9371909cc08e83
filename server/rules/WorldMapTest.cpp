/*
 * Checks the map both as clients get it, through requests, and as other rules see it, through look
 * and tileAt. One test places a second player and his gathering army by hand, one examines the
 * neighbours that the world brings along, and one moves the player's own city. Where a tile of
 * some kind is needed, findTile searches the drawn map, so the tests don't depend on fixed places.
 */
#include "server/rules/WorldMap.h"

#include <gmock/gmock.h>

#include "server/Lists.h"
#include "server/rules/Items.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseBattleField;

class WorldMapTest : public RulesTest {
protected:
    // Without an answer this gives an empty one, whose fields read as unset.
    template <class Answer, class Request>
    Answer answerTo(const Request& request) {
        const auto answer = world.answer(player, request);
        return answer ? static_cast<const Answer&>(*answer) : Answer();
    }
    pb::SseBattleGrid detailAt(int x, int y) {
        pb::SceLoadBattleGrid request;
        request.set_x(x);
        request.set_y(y);
        return answerTo<pb::SseBattleGrid>(request);
    }
    // The first tile of this kind, from the lower left corner on.
    Land::Tile findTile(const std::function<bool(const Land::Tile&)>& wanted) {
        for (const Land::Tile& tile : look(player.region(), {0, 0, 99, 99}))
            if (wanted(tile)) return tile;
        // Doesn't stop the test, because a fatal failure can't be raised in a function that
        // returns a value.
        ADD_FAILURE() << "there is no such tile";
        return {};
    }
    static bool isCity(const Land::Tile& tile) { return tile.type() == SseBattleField::CITY; }
};

TEST_F(WorldMapTest, ShowsAnAreaUpToItsLastRowAndColumn) {
    Player& other = world.admit("2");
    other.mutable_march()->set_x(15);
    other.mutable_march()->set_y(20);
    other.mutable_user()->set_name("Bell");
    // The search starts at the lower left, so it meets a mine at the corner that a gathering march
    // has to name in order to hold the four tiles.
    const Land::Tile mine = findTile([](const auto& tile) { return tile.res() / 1000 == 5; });
    auto& gathering = *other.mutable_march()->add_march();
    gathering.set_state(pb::SseMarch::AttackResourceDig);
    gathering.set_x(mine.x());
    gathering.set_y(mine.y());

    pb::SceLoadBattleField request;
    request.set_left(10);
    request.set_right(15);
    request.set_top(10);
    request.set_bottom(20);
    request.set_queryindex(7);
    const auto field = answerTo<SseBattleField>(request);
    EXPECT_EQ(field.queryindex(), 7);
    // Bell's city stands at (15, 20), the last column of the last row. Being the last tile of the
    // answer, it shows that both borders are included.
    EXPECT_EQ(field.grid().rbegin()->name(), "Bell");
    EXPECT_TRUE(field.grid().rbegin()->protect()) << "he is new";
    for (const Land::Tile& tile : field.grid()) {
        EXPECT_NE(tile.type(), SseBattleField::SPACE);
        EXPECT_EQ(tile.respartialindex() > 0,
                  tile.type() == SseBattleField::LANDSCAPE || tile.res() / 1000 == 5);
    }
    for (const int quarter : {0, 1, 2, 3})
        EXPECT_EQ(tileAt(player, mine.x() + quarter % 2, mine.y() + quarter / 2).uid(), "2");

    // Just the asking player changes his region; Bell's city stays where it was.
    player.set_region(2);
    EXPECT_NE(tileAt(player, 15, 20).name(), "Bell") << "each region has a map of its own";
}

TEST_F(WorldMapTest, NeighboursAreAsTheMapPromisesAndThenLiveOn) {
    for (const bool shielded : {false, true}) {
        const auto city =
            findTile([&](const auto& tile) { return isCity(tile) && tile.protect() == shielded; });
        const auto detail = detailAt(city.x(), city.y());
        EXPECT_EQ(detail.username(), city.name());
        EXPECT_EQ(detail.userlevel(), city.level());
        EXPECT_EQ(detail.protect(), shielded);
        // A beginner would be protected with a duration of 0, so this wants a real shield behind
        // the protection.
        EXPECT_EQ(detail.duration() > 0, shielded);
        EXPECT_GT(detail.userpower(), 0);
        EXPECT_EQ(tileAt(player, city.x(), city.y()).uid(), city.uid());

        // at throws for an unknown uid: whoever is on the map must be a real player of the world.
        const Player& neighbour = world.players().at(city.uid());
        ASSERT_EQ(neighbour.march().march_size(), 1);
        EXPECT_EQ(neighbour.march().march(0).soilder_size(), 6);
        EXPECT_GT(neighbour.march().march(0).soilder(5).num(), 0);
        pass(3600);
        EXPECT_EQ(detailAt(city.x(), city.y()).userpower(), detail.userpower());
    }
    EXPECT_EQ(detailAt(player.march().x(), player.march().y()).userid(), player.uid());
    EXPECT_EQ(detailAt(0, 0).userid(), "") << "nobody lives there";
    for (const char* uid : {"", "2", "2001000000", "2999010010", "2-01-01-01"})
        EXPECT_EQ(world.find(uid), nullptr) << uid;
}

TEST_F(WorldMapTest, ACityMovesForAnItemWhileNoArmyIsOut) {
    const auto move = [&](int x, int y) {
        pb::SceMarchRelocate request;
        request.set_rand(x < 0);
        if (x >= 0) request.set_x(x), request.set_y(y);
        return ask(request);
    };
    EXPECT_EQ(move(0, 0), Refusal::Impossible) << "without the item";
    giveItem(player, 30001, 2);
    // There is a single item for a chosen place, and two refused moves come before the one that
    // succeeds, so a refusal mustn't use it up.
    giveItem(player, 30002, 1);
    const auto taken = findTile(isCity);
    EXPECT_EQ(move(taken.x(), taken.y()), Refusal::Impossible);
    EXPECT_EQ(move(300, 0), Refusal::Impossible);
    EXPECT_EQ(move(0, 0), none);
    EXPECT_EQ(player.march().x(), 0);
    EXPECT_EQ(count(player.prop().prop(), 30002), 0);

    EXPECT_EQ(move(-1, 0), none);
    EXPECT_GT(player.march().x(), 0);
    // Asks the land itself, since tileAt would show the city that now stands there.
    EXPECT_EQ(world.land(1).at(player.march().x(), player.march().y()).type(), SseBattleField::SPACE);
    // One of the two items for a random move is left, so it is the second march that causes the
    // refusal.
    player.mutable_march()->add_march()->set_id(homeDefence + 1);
    EXPECT_EQ(move(-1, 0), Refusal::Impossible);
}

}  // namespace
}  // namespace korvalt::server
