// A new lord looks for his place among the others, with the real server.
#include "app/testing/LocalGameTest.h"
#include "game/rank/RankData.h"
#include "game/rank/RankWindow.h"

namespace korvalt {
namespace {

using RankTest = LocalGameTest;

TEST_F(RankTest, ANewLordFindsHisPlace) {
    road.enterAsNewPlayer("Ada");
    auto& window = open<RankWindow>();
    // Power comes last, because its tab has to stay open for the tap on his own row.
    for (const Ranking ranking : {Ranking::Generals, Ranking::Stars, Ranking::Honor, Ranking::Power}) {
        window.changeTabWithIndex(static_cast<int>(ranking));
        road.waitUntil("the ranking", [=] { return !RankData->page(ranking).entries.empty(); });
        pilot.wait(0.5f);
        road.picture("rank_" + std::to_string(static_cast<int>(ranking)));
    }
    // A reference, so that it shows the page that comes after the tap; the rank is copied
    // beforehand.
    const auto& told = RankData->page(Ranking::Power).entries;
    const int rank = told.back().rank;
    EXPECT_EQ(told.back().name, "Ada");
    EXPECT_GT(rank, 20) << "he has only begun";
    pilot.tap("d_paihang_neirong_ziji/ImageView_back");
    road.waitUntil("his page", [&] { return told.front().rank > 1; });
    // Ranks on a page follow one another, so the distance from the first is the index: on a page
    // from 21, rank 25 stands at 4.
    EXPECT_EQ(told[static_cast<size_t>(rank - told.front().rank)].name, "Ada");
}

}  // namespace
}  // namespace korvalt
