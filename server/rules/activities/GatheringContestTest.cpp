/*
 * Tests the contest from both sides: the goals of a single lord, and the ranking among lords with
 * its rewards by letter. Armies are put on the map just before they arrive, so loads are counted
 * by the same rules as in play. The contest runs for five days from day 19, and the tests check
 * what happens before, during and after it.
 */
#include "protocol/activity.pb.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseResource;

class GatheringContestTest : public RulesTest {
protected:
    // An army comes back from a resource point.
    void bringHome(SseResource::Type resource, int number) {
        // The march is already on its way back and arrives in one second, so passing that second
        // brings the load home.
        auto& march = *player.mutable_march()->add_march();
        march.set_id(77);
        march.set_state(pb::SseMarch::AttackResourceBack);
        march.set_reach(player.now() + 1);
        auto& load = *march.add_resource();
        load.set_type(resource);
        load.set_num(number);
        pass(1);
    }
    // A resource without an entry reads as 0, as it does before the player's first contest.
    std::int64_t total(SseResource::Type resource) const {
        for (const auto& gathered : player.gathered().res())
            if (gathered.type() == resource) return gathered.total();
        return 0;
    }
    Refusal take(int resource, int goal) {
        pb::SceActivityDigResRewardTake request;
        request.set_type(resource);
        request.set_targetid(goal);
        const auto answer = world.answer(player, request);
        const auto& told = static_cast<const pb::SseActivityDigResRewardTake&>(*answer);
        // The goal is repeated in the answer only on success. A refused answer leaves the field at
        // 0.
        EXPECT_EQ(told.subtype(), told.result() == 0 ? goal : 0);
        return Refusal{told.result()};
    }
    pb::SseActivityDigResRank ranking(SseResource::Type resource) {
        pb::SceActivityDigResRank request;
        request.set_type(resource);
        request.set_length(10);
        return static_cast<const pb::SseActivityDigResRank&>(*world.answer(player, request));
    }
};

TEST_F(GatheringContestTest, RewardWhatIsBroughtHome) {
    beOnDay(18);
    // More than enough for the first goal, but a day too early, so it must not help later.
    bringHome(SseResource::WOOD, 60'000);
    EXPECT_EQ(total(SseResource::WOOD), 0) << "it begins tomorrow";
    passDays(1);
    bringHome(SseResource::WOOD, 30'000);
    EXPECT_EQ(take(SseResource::WOOD, 0), Refusal::Impossible) << "of 50,000";
    // The second 30,000 lifts the total to 60,000, past the goal of 50,000. The load of the day
    // before would have been enough at once.
    bringHome(SseResource::WOOD, 30'000);
    EXPECT_EQ(total(SseResource::WOOD), 60'000);
    EXPECT_EQ(take(SseResource::WOOD, 0), none);
    EXPECT_EQ(take(SseResource::WOOD, 0), Refusal::Impossible) << "taken";
    EXPECT_EQ(take(SseResource::IRON, 0), Refusal::Impossible) << "nothing of it yet";
    // A negative number and numbers beyond the last goal have to be refused just like a goal that
    // 60,000 doesn't reach.
    for (const int goal : {-1, 1, 8, 99}) EXPECT_EQ(take(SseResource::WOOD, goal), Refusal::Impossible);
    passDays(5);
    EXPECT_EQ(take(SseResource::WOOD, 0), Refusal::ActivityOver);
    // The next time that day 19 comes, the totals start from 0 again.
    beOnDay(19);
    EXPECT_EQ(total(SseResource::WOOD), 0) << "another contest";
}

TEST_F(GatheringContestTest, CompareLordsAndRewardTheBest) {
    beOnDay(19);
    // No second of the contest has passed yet, so even the neighbours have gathered nothing.
    EXPECT_EQ(ranking(SseResource::GOLD).rankitem_size(), 0);
    pass(3600);
    const auto first = ranking(SseResource::GOLD);
    ASSERT_EQ(first.rankitem_size(), 10) << "neighbours gather too";
    // The player has gathered no gold, so he has no place of his own.
    EXPECT_FALSE(first.has_self());
    EXPECT_GE(first.rankitem(0).collect(), first.rankitem(1).collect());
    passDays(1);
    const auto later = ranking(SseResource::GOLD);
    EXPECT_GT(later.rankitem(0).collect(), first.rankitem(0).collect());
    // Enough gold to pass every neighbour, while the single wood puts him so low that his rank
    // earns nothing.
    bringHome(SseResource::GOLD, 100'000'000);
    bringHome(SseResource::WOOD, 1);
    const auto own = ranking(SseResource::GOLD);
    EXPECT_EQ(own.rankitem(0).name(), player.user().name());
    EXPECT_EQ(own.self().rank(), 1);
    EXPECT_EQ(own.rankitem(1).rank(), 2);

    // Only letters that come from the end of the contest shall be counted.
    player.clear_letter();
    passDays(4);
    ASSERT_EQ(player.letter_size(), 1) << "nothing for the last place with wood";
    const auto& letter = player.letter(0).systemtext();
    ASSERT_EQ(letter.item_size(), 1);
    EXPECT_EQ(letter.item(0).num(), 5);
    const auto end = ranking(SseResource::GOLD);
    passDays(1);
    // The second place belongs to a neighbour, whose total follows the clock. It stays the same a
    // day later because the time is cut off at the end.
    EXPECT_EQ(ranking(SseResource::GOLD).rankitem(1).collect(), end.rankitem(1).collect()) << "it is over";
}

}  // namespace
}  // namespace korvalt::server
