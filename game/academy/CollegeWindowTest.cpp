/*
 * Plays the research page with taps and made-up server messages, on each of the given screens. The
 * tests change the lord's data, tell them to the client, open the second tab and compare the texts
 * they find there. They cover beginning a research, running beside waiting ones, and technologies
 * that need a higher academy.
 */
#include "game/academy/CollegeWindow.h"

#include "game/testing/LordTest.h"
#include "protocol/technology.pb.h"

namespace korvalt {
namespace {

class CollegeWindowTest : public OnAllScreens<LordTest> {
protected:
    CollegeWindowTest() : OnAllScreens("college") {}

    // Refers to the lord's own message, so a change reaches the client only with the next tell().
    pb::SseTechnology& technology() { return *lord.mutable_technology(); }
    // With 0 seconds the research waits in the queue and has time 0; otherwise it ends that many
    // seconds after the server's present time.
    void research(int type, int seconds) {
        auto& work = *technology().add_action();
        work.set_type(static_cast<pb::SseTechnology::Type>(type));
        work.set_time(seconds ? static_cast<int>(ServerTimeData->serverNowTimeS()) + seconds : 0);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, CollegeWindowTest, allScreens(), screenName);

TEST_P(CollegeWindowTest, ResearchesOneThingAtATime) {
    // Starts without any research, so that the first row has a button to open it.
    technology().clear_action();
    tell(lord.technology());
    const auto& window = open<CollegeWindow>({.tab = 2});
    picture("list", "famushu Forestry Level 1 time 01:14 … Architecture Level 6");
    pilot.tap(window.getFirstToggleBtn());
    picture("choice",
            "Crop Rotation Level 3 time 15:40 down Food production +6% (2% a level). What Needed You have "
            "food_small Food 9600 1.25M yes");
    pilot.tap(window.getFirstResearch());
    EXPECT_EQ(asked("SceTechnologyDevelop"), 1);
    // Longer than the 0.35 seconds after which the list scrolls, so the next tap meets rows at
    // rest.
    pilot.wait(1);
    pilot.tap(window.getFirstToggleBtn());
    pilot.wait(0.5f);
    EXPECT_FALSE(window.getFirstResearch()->enabled()) << "until the answer has come";

    // This answer ends the wait for the order; the research itself comes with the technology
    // message after it.
    server.send(pb::SseTechnologyDevelop());
    // The whole research takes 15:40, which is 940 seconds. With 100 left, 840 of 940 are done,
    // hence the 89% in the picture.
    research(static_cast<int>(TechnologyData->all().front()), 100);
    tell(lord.technology());
    picture("begun", "Crop Rotation Level 3 → 4 89% 01:39 Stop Speed up gem_small 2 famushu");
    // The first row now has the layout for work, which lacks the toggle, and no opened part is
    // left to hold the other button.
    EXPECT_FALSE(window.getFirstToggleBtn() || window.getFirstResearch()) << "its row has closed";
}

TEST_P(CollegeWindowTest, ShowsWhatIsUnderWay) {
    technology().clear_action();
    // The waiting one is added first, so only the sorting can bring the running one to row 1.
    research(10, 0);
    // 61 seconds are shown as 01:01.
    research(7, 61);
    technology().mutable_tech(0)->set_level(20);
    tell(lord.technology());
    const auto& window = open<CollegeWindow>({.tab = 2});
    picture("work", "Waits its turn Stop famushu Forestry Level 20 Highest level");
    const ListPanel& list = *window.getCollegePanel();
    EXPECT_EQ(list.row(1).textOf("jindu/Label"), "01:01");
    EXPECT_EQ(list.row(1).textOf("speedUpBtn/price"), "2");
    EXPECT_EQ(list.row(2).textOf("jindu/Label"), phrase("KV_WAITING"));
    EXPECT_FALSE(list.row(2).get("speedUpBtn").visible());
    pilot.tap(&list.row(1).get("speedUpBtn"));
    picture("hurry", "It takes 2 of your gems.");
    pilot.tap("queding");
    EXPECT_EQ(asked("SceTechnologySpeed"), 1);
}

TEST_P(CollegeWindowTest, KeepsClosedWhatAHigherAcademyStudies) {
    // Ids of buildings count from 1 and the entries of the message from 0.
    lord.mutable_city()->mutable_construction(idOf(Building::Academy) - 1)->set_level(3);
    tell(lord.city());
    const auto& window = open<CollegeWindow>({.tab = 2});
    picture("locked", "Architecture Level 6 locked Opens at academy level 10 … Academy (Level 3)");
    const auto rows = window.getCollegePanel()->rows();
    // Rows with another layout may lack the panel, so it is looked up with find() and tested for
    // null.
    EXPECT_TRUE(std::ranges::any_of(rows, [](const ListRow& row) {
        const auto* lock = row.find("Panel_3");
        return lock && lock->visible() && !row.get("toggleBtn").visible();
    }));
}

}  // namespace
}  // namespace korvalt
