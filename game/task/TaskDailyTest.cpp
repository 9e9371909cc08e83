/*
 * Tests the page of daily affairs in the window of tasks, with the test playing the server. Each
 * test edits the lord's mission message, sends it with tellTasks() and then looks at the screen or
 * at the orders that were sent. TaskDailyTest compares pictures on all screens, and AffairRules
 * checks when orders go out and what a refusal leaves behind. An order needs an answer before the
 * buttons work again, so nearly each step is followed by answer().
 */
#include <gmock/gmock.h>

#include "game/task/TaskData.h"
#include "game/task/TaskWindow.h"
#include "game/testing/LordTest.h"
#include "net/ErrorCodeManager.h"
#include "protocol/mission.pb.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The window of tasks, opened on its second tab.
template <class Base>
class AffairsOf : public Base {
protected:
    using Base::Base;

    // Refers to the message inside lord, so edits here change the lord's own data; the game learns
    // of them through tellTasks().
    pb::SseMission& tasks = *this->lord.mutable_mission();

    void show() { open<TaskWindow>({.tab = 2}); }
    void tellTasks() {
        this->tell(tasks);
        this->pilot.wait(0.6f);  // rows come and go
    }
    // An affair of 0 stands for none accepted, which is how the tests give one up.
    void accept(int affair, int progress = 0) {
        tasks.set_curaffairid(affair);
        tasks.set_curaffairprogress(progress);
    }
    void offer(std::initializer_list<int> affairs) {
        // Cleared first, so the list is replaced; an empty list takes all offers away.
        tasks.clear_affair();
        for (const int affair : affairs) tasks.add_affair()->set_affairid(affair);
    }
};

class TaskDailyTest : public AffairsOf<OnAllScreens<LordTest>> {
protected:
    TaskDailyTest() : AffairsOf("affairs") { modules.make(ErrorCodeManager); }
};

INSTANTIATE_TEST_SUITE_P(Screens, TaskDailyTest, allScreens(), screenName);

// Walks through the states of the page in turn: under way, done, on offer, empty and refused.
TEST_P(TaskDailyTest, ShowsWhatIsAcceptedAndWhatIsOnOffer) {
    show();
    picture("accepted",
            "Rewarded: 2/5 task_3 hint star1 star1 Train 60 soldiers … Progress: 40/60 Finish gem_small 10 … "
            "15 Main quests");
    pilot.tap("chakan_xinxi");
    picture("detail",
            "Send 2 armies to gather … Not accepted yet Reward food_small Food 73K item_40001 Skill Medal 3");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    pilot.tap("speedUpBtn");
    picture("question", "It takes 10 of your gems.");
    pilot.tap("quxiao");
    // Progress 60 of the 60 needed makes the affair done, so Collect takes the place of Finish.
    accept(403, 60);
    tellTasks();
    picture("done", "Progress: 60/60 Collect … 1 Daily quests (on)");
    accept(0);
    // Five affairs that aren't accepted, so their extra rewards and the Accept buttons come into
    // view.
    offer({409, 410, 407, 408, 402});
    tellTasks();
    picture("offer",
            "task_9 hint star1 star1 star1 star1 star1 Heal or forge 20 soldiers The smith and the surgeon "
            "share a fire. Extra: Skill Medal x5 Accept task_10 … Give up (grey)");
    offer({});
    tellTasks();
    picture("none", "Rewarded: 2/5 Nothing is on offer");
    pilot.tap("btnRefresh");
    agree();
    // The reply to the order that agree() has just confirmed; its code 5001 is shown as a text.
    pb::SseMissionRefreshAffair refusal;
    refusal.set_result(5001);
    tell(refusal);
    picture("no others", "No others yet");
}

class AffairRules : public AffairsOf<LordTest> {
protected:
    AffairRules() { enter(); }

    // Sends the server's reply with the given result; 0 grants the order and other codes refuse
    // it.
    template <class Answer>
    void answer(int result) {
        Answer answer;
        answer.set_result(result);
        // Some replies have an id field and others don't. Those that do get 403, the affair that
        // these tests accept.
        if constexpr (requires { answer.set_id(403); }) answer.set_id(403);
        server.send(answer);
        pilot.wait(0.1f);
        // A refusal may open a message box, which would cover the buttons needed next, so it is
        // closed.
        if (Dialog* box = AlertMsg->openBox()) {
            pilot.wait(0.5f);
            box->close();
            pilot.wait(0.5f);
        }
    }
};

// The free order goes out by itself when the page opens on a new day, and a refusal must neither
// repeat it nor use it up.
TEST_F(AffairRules, TheFreeOfferOfADayIsAskedForOnceAndMayBeRefused) {
    // A date in the past makes the free offer due.
    tasks.set_refreshdate(20200101);
    accept(0);
    tellTasks();
    show();
    pilot.wait(1);
    EXPECT_EQ(server.said, "useGem: false");
    EXPECT_FALSE(pilot.sees("acceptBtn")) << "yesterday's offer has ended";
    answer<pb::SseMissionRefreshAffair>(206);
    // After the refusal the old affairs come back, so the player isn't left with an empty list.
    EXPECT_TRUE(pilot.sees("acceptBtn"));
    // The page was redrawn after the refusal, yet no second order went out by itself.
    EXPECT_EQ(asked("SceMissionRefreshAffair"), 1);
    pilot.tap("btnRefresh");
    EXPECT_EQ(asked("SceMissionRefreshAffair"), 2) << "the refused offer is still free";
    // With today's date the free offer is spent, so the next tap has to lead to the question about
    // gems.
    tasks.set_refreshdate(ServerTimeData->dateNow());
    answer<pb::SseMissionRefreshAffair>(0);
    tellTasks();
    pilot.tap("btnRefresh");
    pilot.wait(0.5f);
    pilot.tap("queding");
    EXPECT_EQ(server.said, "useGem: true");
}

// A server may offer fewer affairs than there is room for, and none when the player has done the last one.
TEST_F(AffairRules, OthersCanBeAskedForHoweverFewThereAre) {
    accept(0);
    for (const bool isLast : {false, true}) {
        // First four affairs and then none; the button must work in both cases.
        isLast ? offer({}) : offer({409, 410, 407, 408});
        tellTasks();
        show();
        pilot.wait(1);
        pilot.tap("btnRefresh");
        agree();
        EXPECT_EQ(server.said, "useGem: true");
        answer<pb::SseMissionRefreshAffair>(5001);
        DialogManager->closeAll(true);
        pilot.wait(0.6f);
    }
    // One paid order for each pass, so opening the page has sent none of its own.
    EXPECT_EQ(asked("SceMissionRefreshAffair"), 2);
}

// The server refuses each order at first. Its next message about the tasks must not make the order look
// granted.
TEST_F(AffairRules, ARefusedOrderShowsWhatIsTrueAndCanBeGivenAgain) {
    accept(0);
    offer({403});
    tellTasks();
    show();
    pilot.wait(1);
    pilot.tap("acceptBtn");
    answer<pb::SseMissionAcceptAffair>(206);
    tellTasks();
    // The server has told the tasks without an accepted affair, so the row must still be on offer.
    EXPECT_FALSE(pilot.sees("speedUpBtn"));
    pilot.tap("acceptBtn");
    EXPECT_EQ(server.said, "id: 403");
    answer<pb::SseMissionAcceptAffair>(0);
    accept(403);
    offer({});
    tellTasks();

    // Taps the button and confirms the question, with a pause for the box to open and to close.
    const auto hurry = [&] {
        pilot.tap("speedUpBtn");
        pilot.wait(0.5f);
        pilot.tap("queding");
        pilot.wait(0.5f);
    };
    hurry();
    answer<pb::SseMissionSpeedAffair>(202);
    tellTasks();
    // The order was refused and the progress is unchanged, so nothing can be collected yet.
    EXPECT_FALSE(pilot.sees("getBtn"));
    hurry();
    EXPECT_EQ(asked("SceMissionSpeedAffair"), 2);
    answer<pb::SseMissionSpeedAffair>(0);
    // The server's next message has to bring the full progress; the granted reply alone isn't
    // taken as that.
    accept(403, 60);
    tellTasks();

    pilot.tap("getBtn");
    answer<pb::SseMissionCompleteAffair>(206);
    tellTasks();
    pilot.tap("getBtn");
    // The first attempt was refused, and the button was free for a second one.
    EXPECT_EQ(asked("SceMissionCompleteAffair"), 2);
    answer<pb::SseMissionCompleteAffair>(0);
    accept(0);
    tellTasks();
    EXPECT_TRUE(pilot.sees("renwujiangli"));
    EXPECT_TRUE(pilot.sees("getBtn")) << "the list changes only after the reward was shown";
    // Waits for the reward to vanish by itself before the list is checked again.
    ASSERT_TRUE(pilot.until([&] { return !pilot.sees("renwujiangli"); }));
    pilot.wait(1);
    EXPECT_FALSE(pilot.sees("getBtn"));
}

// Both the button and a sixth affair ask for a new round, as far as the VIP level allows one.
TEST_F(AffairRules, ANewRoundDependsOnTheVipLevel) {
    accept(0);
    // Seven is above the day's limit of 5, so no further affair can be rewarded in this round.
    tasks.set_rewardcount(7);
    struct Case {
        int vip, rounds;
        const char* asked;
    };
    // At level 6 one used reset still leaves another, while two leave none and lead to the charge
    // window. At level 15 with 7 used, neither follows. The third member is bound as wanted,
    // because asked() is called in the loop.
    for (const auto& [vip, rounds, wanted] :
         {Case{6, 1, "SceMissionResetAffair"}, Case{6, 2, "ChargeWindow"}, Case{15, 7, ""}})
        for (const char* button : {"btnRefresh", "acceptBtn"}) {
            SCOPED_TRACE(std::string(button) + " " + std::to_string(vip) + " " + std::to_string(rounds));
            std::string opened;
            // Registers a window that notes its opening, so the offer of gems can be told from an
            // order.
            Windows->add("ChargeWindow", [&](auto&) -> Dialog& {
                opened = "ChargeWindow";
                return AlertMsg->showDialog("KV_Charge");
            });
            lord.mutable_vip()->set_level(vip);
            tell(lord.vip());
            tasks.set_resetcount(rounds);
            tellTasks();
            DialogManager->closeAll(true);  // a higher level is celebrated
            show();
            pilot.wait(1);
            // The count runs on through all cases, so the order is recognised by its growth.
            const auto before = asked("SceMissionResetAffair");
            pilot.tap(button);
            pilot.wait(0.5f);
            pilot.tap("queding");
            if (asked("SceMissionResetAffair") > before) opened = "SceMissionResetAffair";
            EXPECT_EQ(opened, wanted);
            // At the limit, a tap on an affair must not send an order to accept it.
            EXPECT_EQ(asked("SceMissionAcceptAffair"), 0);
            // Refuses the order, so that the buttons are free again for the next case.
            answer<pb::SseMissionResetAffair>(206);
            DialogManager->closeAll(true);
            pilot.wait(0.6f);
        }
}

}  // namespace
}  // namespace korvalt
