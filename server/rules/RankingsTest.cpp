/*
 * Asks for rankings as a client would and examines the message that comes back. The region is
 * filled by the neighbours in its alliances, and the test player starts out as the weakest lord.
 * Covered are the limits of a page, lords without a rank, the choice of the best general, and
 * neighbours who turn into players.
 */
#include "server/rules/Rankings.h"

#include <gmock/gmock.h>

#include "protocol/rank.pb.h"
#include "server/rules/Power.h"
#include "server/testing/Riches.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SceRankLoad;

class RankingsTest : public RulesTest {
protected:
    template <class Ranking>
    Ranking load(SceRankLoad::Type type, int start, int length) {
        SceRankLoad request;
        request.set_type(type);
        request.set_start(start);
        request.set_length(length);
        // Throws away earlier messages, so that what is taken below stems from this request.
        world.takeNews();
        ask(request);
        const auto news = world.takeNews();
        // A refused request sends nothing and yields an empty ranking. The cast is unchecked, so
        // Ranking must be the message that belongs to `type`.
        return news.size() == 1 ? static_cast<const Ranking&>(*news[0].second) : Ranking();
    }
};

TEST_F(RankingsTest, APageEndsWithThePlayersOwnRow) {
    player.mutable_user()->set_name("Ann");
    const auto first = load<pb::SseRankPower>(SceRankLoad::Power, 0, 7);
    ASSERT_EQ(first.rankitem_size(), 8);
    EXPECT_GT(first.num(), 100) << "the alliances have neighbours";
    for (int i = 0; i < 7; ++i) {
        EXPECT_EQ(first.rankitem(i).rank(), i);
        // The last round compares the page with the player's own row, which has to be the weakest.
        EXPECT_GE(first.rankitem(i).power(), first.rankitem(i + 1).power());
        EXPECT_NE(first.rankitem(i).unionname(), "");
    }
    EXPECT_EQ(first.rankitem(7).name(), "Ann");
    const int own = first.rankitem(7).rank();
    EXPECT_EQ(own, first.num() - 1) << "a new lord has everybody before him";
    // His own row opens this page and isn't repeated.
    EXPECT_EQ(load<pb::SseRankPower>(SceRankLoad::Power, own, 7).rankitem(0).name(), "Ann");
    // The page starts behind him, so his row is appended last.
    EXPECT_EQ(load<pb::SseRankPower>(SceRankLoad::Power, own + 1, 7).rankitem().rbegin()->name(), "Ann");
    // A start far beyond the end leaves an empty page and just his own row.
    EXPECT_EQ(load<pb::SseRankPower>(SceRankLoad::Power, 1000, 7).rankitem_size(), 1);
    EXPECT_EQ(load<pb::SseRankPower>(SceRankLoad::Tower, 0, 7).rankitem_size(), 0);
}

TEST_F(RankingsTest, WhoHasNothingToCompareHasNoRank) {
    // A new lord has won no stars, and zero means no rank.
    EXPECT_EQ(load<pb::SseRankStar>(SceRankLoad::Star, 0, 7).rankitem(7).rank(), -1);
    player.mutable_general()->clear_general();
    const auto generals = load<pb::SseRankGeneral>(SceRankLoad::General, 0, 7);
    EXPECT_EQ(generals.rankitem(7).rank(), -1);
    EXPECT_FALSE(generals.rankitem(7).has_general());

    player.mutable_drama()->add_chapter()->add_fightpoint()->set_star(3);
    const auto stars = load<pb::SseRankStar>(SceRankLoad::Star, 0, 7);
    // Three stars are enough for a rank, though still the last one.
    EXPECT_EQ(stars.rankitem(7).rank(), stars.num() - 1);
    EXPECT_EQ(stars.rankitem(7).star(), 3);
}

TEST_F(RankingsTest, TheBestGeneralCountsWithWhatHeWears) {
    // The namespace is spelled out because the fixture's member `world` hides the function of that
    // name.
    world.attempt([&] { enrich(*server::world().find("1")); });
    // Taken as the strongest general after enrich, which the comparison below depends on.
    const auto& best = *player.general().general().rbegin();
    const auto ranking = load<pb::SseRankGeneral>(SceRankLoad::General, 0, 1000);
    // A page of 1000 holds all ranked lords, so an extra row would show up as a difference.
    EXPECT_EQ(ranking.rankitem_size(), ranking.num());
    for (const auto& item : ranking.rankitem()) {
        EXPECT_GT(item.general().equipment_size(), 0) << item.name();
        // The player has no name in this test, which tells his row from the others.
        if (item.name().empty()) {
            EXPECT_EQ(item.general().typeid_(), best.typeid_());
            EXPECT_EQ(item.general().rankscore(), powerOf(best));
        }
    }
}

// A neighbour becomes an ordinary player when he is looked for, but his values stay the same.
TEST_F(RankingsTest, ANeighbourKeepsHisPlaces) {
    const auto honor = load<pb::SseRankHonor>(SceRankLoad::Honor, 0, 7);
    const auto generals = load<pb::SseRankGeneral>(SceRankLoad::General, 0, 7);
    for (const Alliance& alliance : world.alliances().alliance())
        for (const auto& member : alliance.member())
            world.attempt([&] { server::world().find(member.uid()); });
    // Compared as bytes, so order, names, ranks and values all have to match the answer from
    // before.
    EXPECT_EQ(load<pb::SseRankHonor>(SceRankLoad::Honor, 0, 7).SerializeAsString(),
              honor.SerializeAsString());
    EXPECT_EQ(load<pb::SseRankGeneral>(SceRankLoad::General, 0, 7).SerializeAsString(),
              generals.SerializeAsString());
}

}  // namespace
}  // namespace korvalt::server
