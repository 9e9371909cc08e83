/*
 * Plays the growth missions through a test player. The tests change his city or army, mostly let a
 * second pass so that the rules can react, and then collect a reward or read the list of open
 * missions. The last test turns to affairs, whose progress is kept in the same mission message.
 */
#include "server/rules/Missions.h"

#include <gmock/gmock.h>

#include "server/Lists.h"
#include "server/rules/Affairs.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseCity;
using testing::ElementsAre;

class MissionsTest : public RulesTest {
protected:
    Refusal collect(int mission) {
        pb::SceMissionComplete request;
        request.set_id(mission);
        return ask(request);
    }
    // The building must already stand in the city, because the result of find is used without a
    // check.
    void setLevel(SseCity::Type building, int level) {
        find(player.mutable_city()->mutable_construction(), building)->set_level(level);
        pass(1);
    }
};

TEST_F(MissionsTest, ANewcomerIsRewardedForBarracksAndSoldiers) {
    // A reference to the live list, so the later checks of `open` see what collecting has changed.
    const auto& open = player.mission().mission();
    EXPECT_THAT(open, ElementsAre(209001, 210101, 203001, 204001, 205001, 206001, 201001, 101001));
    EXPECT_EQ(collect(209001), Refusal::Impossible) << "there are no barracks";
    setLevel(SseCity::Barrack1, 1);
    add(player.mutable_soilder()->mutable_called(), 10001, 20);
    EXPECT_EQ(collect(209002), Refusal::Impossible) << "it isn't open yet";
    const auto stone = find(player.resource().res(), pb::SseResource::STONE)->base();
    EXPECT_EQ(collect(209001), none);
    EXPECT_EQ(find(player.resource().res(), pb::SseResource::STONE)->base(), stone + 3000);
    EXPECT_EQ(collect(209001), Refusal::Impossible) << "once";
    EXPECT_EQ(open[0], 210101);
    EXPECT_EQ(collect(210101), none);
    // Both successors are appended at the end, in the order in which their forerunners were
    // collected.
    EXPECT_THAT(open, ElementsAre(203001, 204001, 205001, 206001, 201001, 101001, 209002, 210102));
}

TEST_F(MissionsTest, OthersOpenWithTheCastle) {
    // With an empty list, the check below names just what castle level 3 opens.
    player.mutable_mission()->clear_mission();
    setLevel(SseCity::Castle, 3);
    EXPECT_THAT(player.mission().mission(),
                ElementsAre(210201, 210301, 202001, 207001, 208001, 102001, 103001, 104001));
    pass(1);
    EXPECT_EQ(player.mission().mission_size(), 8) << "once";
}

TEST_F(MissionsTest, WhoMakesJustAsMuchAsIsAskedForIsDone) {
    constexpr int wanted = 301004;  // 7,500 wood an hour
    player.mutable_mission()->add_mission(wanted);
    for (const int plot : {201, 202, 203}) {
        // Asked before each sawmill is added, so none, one and two of them are shown to be too
        // few.
        EXPECT_EQ(collect(wanted), Refusal::Impossible);
        auto& field = *player.mutable_city()->add_construction();
        field.set_id(plot);
        field.set_type(SseCity::Sawmill);
        field.set_level(5);
        pass(1);
    }
    EXPECT_EQ(collect(wanted), none);
}

TEST_F(MissionsTest, OnlyTheDeedOfTheAcceptedAffairCounts) {
    player.mutable_mission()->set_curaffairid(102);  // two buildings
    countDeed(player, Deed::Research);
    EXPECT_EQ(player.mission().curaffairprogress(), 0);
    countDeed(player, Deed::Building);
    // One and five would make six, but the progress stops at the two that the affair asks for.
    countDeed(player, Deed::Building, 5);
    EXPECT_EQ(player.mission().curaffairprogress(), 2);
}

}  // namespace
}  // namespace korvalt::server
