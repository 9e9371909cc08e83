/*
 * Plays daily affairs through requests and checks the offer, the counts and the gems after them.
 * Each helper of the fixture sends one kind of request and returns its refusal, or `none`. `tasks`
 * refers to the player's own message, so it shows each change without being read again.
 */
#include "server/rules/Affairs.h"

#include <gmock/gmock.h>

#include <set>

#include "server/Lists.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseCity;
using testing::IsSubsetOf;
using testing::SizeIs;

class AffairsTest : public RulesTest {
protected:
    const pb::SseMission& tasks = player.mission();

    Refusal refresh(bool useGem = false) {
        pb::SceMissionRefreshAffair request;
        request.set_usegem(useGem);
        return ask(request);
    }
    Refusal accept(int affair) {
        pb::SceMissionAcceptAffair request;
        request.set_id(affair);
        return ask(request);
    }
    Refusal giveUp() {
        pb::SceMissionGiveUpAffair request;
        request.set_id(tasks.curaffairid());
        return ask(request);
    }
    Refusal speedUp() { return ask(pb::SceMissionSpeedAffair()); }
    Refusal collect() { return ask(pb::SceMissionCompleteAffair()); }
    Refusal reset() { return ask(pb::SceMissionResetAffair()); }

    std::set<int> offered() const {
        std::set<int> offered;
        for (const auto& affair : tasks.affair()) offered.insert(affair.affairid());
        return offered;
    }
    int first() const { return tasks.affair(0).affairid(); }
    void be(int castle, int lord) {
        // Raises all buildings of the city, so barracks and academy stand as well and their
        // affairs become possible.
        for (auto& building : *player.mutable_city()->mutable_construction()) building.set_level(castle);
        player.mutable_user()->set_level(lord);
    }
    // Pays to finish the affair, so the player needs enough gems. A failed ASSERT leaves only this
    // helper, not the test that called it.
    void finishOne() {
        ASSERT_EQ(accept(first()), none);
        ASSERT_EQ(speedUp(), none);
        ASSERT_EQ(collect(), none);
    }
};

TEST_F(AffairsTest, ALordIsOfferedOnlyWhatHeCanDo) {
    ASSERT_EQ(refresh(), none);
    EXPECT_EQ(offered(), (std::set{101, 102, 106})) << "neither barracks nor academy, arena or alliance";
    // The three on offer are all that he can do. Nothing new could come, so his 50 gems stay.
    EXPECT_EQ(refresh(true), Refusal::Affairs);
    EXPECT_EQ(player.user().gem(), 50);

    be(12, 12);
    ASSERT_EQ(refresh(true), none);
    // A paid refresh costs 8.
    EXPECT_EQ(player.user().gem(), 42);
    const auto before = offered();
    EXPECT_THAT(before, SizeIs(5));
    // 308 is missing, as he is in no alliance.
    EXPECT_THAT(before, IsSubsetOf({301, 302, 303, 304, 305, 306, 307, 309, 310}));
    ASSERT_EQ(refresh(true), none);
    // Can't fail by chance: of nine possible affairs five were on offer, so the other four come
    // first.
    EXPECT_NE(offered(), before);
    EXPECT_EQ(refresh(), none) << "has had the free ones";
    EXPECT_EQ(player.user().gem(), 34);
}

TEST_F(AffairsTest, OneAtATimeIsDoneAndRewarded) {
    refresh();
    ASSERT_EQ(accept(102), none);
    EXPECT_EQ(offered(), (std::set{101, 106}));
    EXPECT_EQ(accept(101), Refusal::Impossible);
    // Affair 102 needs two of these.
    countDeed(player, Deed::Building);
    EXPECT_EQ(collect(), Refusal::Impossible) << "half done";
    ASSERT_EQ(giveUp(), none);
    EXPECT_EQ(first(), 102);
    EXPECT_EQ(collect(), Refusal::Impossible);
    EXPECT_EQ(speedUp(), Refusal::Impossible);

    accept(102);
    EXPECT_EQ(tasks.curaffairprogress(), 0) << "begins anew";
    EXPECT_EQ(speedUp(), none);
    // Finishing it at once costs 5 of the 50 gems, and the reward below brings 3.
    EXPECT_EQ(player.user().gem(), 45);
    EXPECT_EQ(speedUp(), Refusal::Impossible) << "paid twice";
    EXPECT_EQ(collect(), none);
    EXPECT_EQ(player.user().gem(), 48);
    EXPECT_EQ(collect(), Refusal::Impossible);
    EXPECT_EQ(tasks.rewardcount(), 1);
}

TEST_F(AffairsTest, FiveADayAndARoundMoreForVips) {
    player.mutable_user()->set_gem(1000);
    refresh();
    // The first offer has only three affairs, so complete() must draw another after the third.
    for (int i = 0; i < 5; ++i) finishOne();  // of three kinds
    EXPECT_EQ(tasks.rewardcount(), 5);
    EXPECT_EQ(reset(), Refusal::Vip);
    // This level allows one reset a day, so the next one is refused again after the second round.
    player.mutable_vip()->set_level(3);
    ASSERT_EQ(reset(), none);
    EXPECT_EQ(reset(), Refusal::Impossible) << "the round has just begun";
    for (int i = 0; i < 5; ++i) finishOne();
    EXPECT_EQ(reset(), Refusal::Vip);
    // Put on offer by hand, so that only the number of rewards can be the reason for the refusal.
    player.mutable_mission()->add_affair()->set_affairid(102);
    EXPECT_EQ(accept(102), Refusal::Impossible) << "five are enough";

    pass(24 * 3600);
    // A new day clears both counts, and the free offer is there again.
    EXPECT_EQ(tasks.rewardcount() + tasks.resetcount(), 0);
    ASSERT_EQ(refresh(), none);
    finishOne();
}

}  // namespace
}  // namespace korvalt::server
