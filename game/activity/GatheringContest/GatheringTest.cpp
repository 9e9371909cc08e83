/*
 * Plays the server to the window of the gathering contest and checks what the player sees. The
 * helpers tell sums, leaders and rankings, or answer an order. One test goes from the leaders to a
 * ranking and its rewards, the other takes goals and then moves on to another contest. Within a
 * test each step builds on the state the steps before it have left, so their order matters.
 */
#include "game/activity/ActivitiesManager.h"
#include "game/activity/GatheringContest/CollectBigFightModel.h"
#include "game/testing/ActivityTest.h"
#include "protocol/player.pb.h"
#include "ui/ListPanel.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using pb::SseResource;

class GatheringTest : public OnAllScreens<ActivityTest> {
protected:
    GatheringTest() : OnAllScreens("gathering") {
        enter();
        beOnDay(20);
    }

    // The loaded state and the update both carry sums in res, so one helper serves for either,
    // with the update as the default.
    template <class Message = pb::SseActivityDigResUpdate>
    void tellGathered(SseResource::Type resource, std::int64_t total) {
        Message update;
        auto& gathered = *update.add_res();
        gathered.set_type(resource);
        gathered.set_total(total);
        tell(update);
    }
    void answerTake(SseResource::Type resource, int goal) {
        pb::SseActivityDigResRewardTake answer;
        answer.set_type(resource);
        // The answer carries the id of the goal as subtype, where the request has it as targetid.
        answer.set_subtype(goal);
        tell(answer);
    }
    void tellLeaders(std::vector<std::pair<SseResource::Type, const char*>> leaders) {
        pb::SseActivityDigResRankTop message;
        for (const auto& [resource, name] : leaders) {
            auto& leader = *message.add_top();
            leader.set_type(resource);
            leader.set_name(name);
        }
        tell(message);
    }
    // The second lord has a long name and the third no alliance, to show how the rows cope with
    // both. Amounts fall with the rank: 123456789 / 2 is 61728394, shown as 61.7M. With own at 0
    // the player has no place.
    void tellRanking(SseResource::Type resource, int lords, int own) {
        pb::SseActivityDigResRank ranking;
        ranking.set_type(resource);
        for (int rank = 1; rank <= lords; ++rank) {
            auto& item = *ranking.add_rankitem();
            item.set_rank(rank);
            item.set_name(rank == 2 ? "Ravenmoorthwaite" : "Lord " + std::to_string(rank));
            if (rank != 3) item.set_unionname("The Wanderers of the Lake");
            item.set_collect(123'456'789 / rank);
        }
        if (own > 0) ranking.mutable_self()->set_rank(own);
        tell(ranking);
    }
    // A row of the list in this place.
    View row(std::string_view place, int number) const {
        // The list is the first child of the widget at that place, and its rows count from 1.
        return dynamic_cast<ListPanel&>(*pilot.get<Widget>(place).children().front()).row(number);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, GatheringTest, allScreens(), screenName);

TEST_P(GatheringTest, CompareLords) {
    tellGathered(SseResource::GOLD, 2'345'678);
    openWindow("CollectBigFightWindow");
    tellLeaders({{SseResource::GOLD, "Ravenmoor"}, {SseResource::FOOD, "Ashford"}});
    picture(
        "leaders",
        "gold Gold first Ravenmoor Rankings food Food first Ashford Rankings wood Wood unranked Nobody yet");
    pilot.tap(&row("leaders/ScrollView", 1).get("button"));
    tellRanking(SseResource::GOLD, 10, 12);
    tellRanking(SseResource::FOOD, 1, 0);  // late, and about something else
    // Half of the 0.3 seconds that the slide takes, so the picture shows the panel on its way.
    pilot.wait(0.15f);
    picture("sliding");
    pilot.wait(0.5f);
    EXPECT_EQ(row("ranking/ScrollView", 2).textOf("tx_name"), "Ravenmoorthwaite");
    picture("ranking",
            "Gold: the best ten … first Lord 1 The Wand... 123M second Ravenmoorthwaite The Wand... 61.7M "
            "third Lord 3 No alliance 41.1M 4 Lord 4 … Your place: 12 You gathered: 2.34M");
    pilot.tap("rewards");
    pilot.wait(0.5f);
    picture("rewards", "Place 2 zhaomuka_3 Royal Letter x3 … Places 4–10 zhaomuka_2 Town Crier x3");
    pilot.tap("yingling_guizexq");
    pilot.wait(0.5f);
    pilot.tap("back");
    pilot.wait(0.5f);
    pilot.tap(&row("leaders/ScrollView", 2).get("button"));
    pilot.wait(0.5f);
    // The ranking of food told earlier was not kept, as the question then was about gold. The list
    // therefore has no rows, not even dashes.
    EXPECT_FALSE(row("ranking/ScrollView", 1)) << "nobody knows yet";
    tellRanking(SseResource::FOOD, 1, 0);
    // One lord was told, so the places from 2 on are filled up with dashes.
    EXPECT_EQ(row("ranking/ScrollView", 2).textOf("tx_name"), "-");
    picture("one_lord", "Food: the best ten … second - - - … Your place: None yet You gathered: 0");
}

TEST_P(GatheringTest, TakeWhatIsReached) {
    tellGathered<pb::SseActivityDigRes>(SseResource::WOOD, 0);
    openWindow("CollectBigFightWindow", {.tab = 2});
    // Nothing is gathered, so no reward waits, and opening the window has marked the activity as
    // seen.
    EXPECT_FALSE(ActivitiesManager->isFlash()) << "seen today";
    tellGathered(SseResource::WOOD, 200'000);
    tellGathered(SseResource::GOLD, 49'999);
    EXPECT_TRUE(ActivitiesManager->isFlash());
    // Both are goals of wood. The gold is one short of its first goal at 50000.
    EXPECT_EQ(CollectBigFightModel->ready(), 2);
    pilot.wait(0.5f);
    picture("goals",
            "food Food: 0/8 goals 0% 0/50K down wood Wood: 2/8 goals 40% 200K/500K … 49.9K/50K down Rankings "
            "2 Your goals");
    pilot.tap(&row("ScrollView", 2).root());
    pilot.wait(1);
    picture("wood", "Bring home 200K Collect item_40001 x15 Bring home 500K Not yet");
    const auto goal = [this](int number) {
        return &row("hiddenPanel/Panel_rongqi", number).get("btnGetReward");
    };
    // Rows count from 1 and ids from 0, so this is the goal with id 1, which the answer below
    // names.
    pilot.tap(goal(2));
    // The order under way holds back all goals of this resource, not just the one tapped.
    EXPECT_ANY_THROW(pilot.tap(goal(1))) << "before the server has answered";
    EXPECT_EQ(asked("SceActivityDigResRewardTake"), 1);
    answerTake(SseResource::WOOD, 1);
    // The same sum again is not lower than the known one, so the taken goal stays taken.
    tellGathered(SseResource::WOOD, 200'000);
    EXPECT_ANY_THROW(pilot.tap(goal(2))) << "taken";
    pilot.tap(goal(1));
    answerTake(SseResource::WOOD, 0);
    tellGathered(SseResource::WOOD, 200'000);
    EXPECT_FALSE(ActivitiesManager->isFlash());
    pilot.drag(&row("hiddenPanel/Panel_rongqi", 3).get("icon1"), {0, 400});
    pilot.wait(0.5f);
    picture("wood_taken",
            "item_40001 x10 Bring home 200K yes Collected item_40001 x15 Bring home 500K Not yet");

    // This loaded state names no taken goals, and those known must outlast it.
    tellGathered<pb::SseActivityDigRes>(SseResource::WOOD, 200'000);
    EXPECT_EQ(CollectBigFightModel->ready(), 0) << "no message has to say again what was taken";
    // Another day gives the contest another end, which empties what was taken. The sum could not
    // show the change, since it is the same as before.
    beOnDay(19);
    tellGathered(SseResource::WOOD, 200'000);
    EXPECT_EQ(CollectBigFightModel->ready(), 2) << "another contest";
}

}  // namespace
}  // namespace korvalt
