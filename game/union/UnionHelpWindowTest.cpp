/*
 * Plays through the help window on each of the test screens: asking for the player's own work,
 * running out of requests, and helping others. The tests change the lord's state, send it with
 * tell() or as a server message, and then check three things: the texts on screen, the number of
 * messages the game has sent, and which buttons are enabled. Message counts add up within a test,
 * so the expected numbers are totals so far.
 */
#include "game/testing/LordTest.h"
#include "protocol/city.pb.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class UnionHelpWindowTest : public OnAllScreens<LordTest> {
protected:
    UnionHelpWindowTest() : OnAllScreens("help") {}

    // The server grants a request for help, and counts it.
    void grant(int kind, int id) {
        // The answer names the work that was asked for. The alliance is sent separately, because
        // the count of requests left lives there: two grants take it from 10 to 8.
        pb::SseUnionHelpRequest answer;
        answer.set_type(kind);
        answer.set_id(id);
        server.send(answer);
        lord.mutable_alliance()->set_helpsentnum(lord.alliance().helpsentnum() - 1);
        tell(lord.alliance());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, UnionHelpWindowTest, allScreens(), screenName);

TEST_P(UnionHelpWindowTest, AsksForWhatIsUnderWay) {
    const auto& window = *openWindow("UnionHelpWindow");
    picture("own",
            "Warehouse Level 18 → 19 91% 01:06:40 Speed up gem_small 67 Ask for help shigongshu Stonecutting "
            "Level 4 → 5 0% 02:30:00 Speed up gem_small 150 … Requests left today: 10/10 Ask for all Ask for "
            "help");
    pilot.tap("QiuZhuBtn");
    EXPECT_EQ(asked("SceUnionHelpRequest"), 1);
    pilot.tap("AN_QiuZhu");
    // Two works are under way and one was asked for above, so asking for all adds a single
    // message: 1 + 1 = 2.
    EXPECT_EQ(asked("SceUnionHelpRequest"), 2) << "nothing is asked for twice";
    grant(pb::SceUnionHelpRequest::Technology, 4);
    grant(pb::SceUnionHelpRequest::City, 8);
    picture("asked", "gem_small 67 Asked (grey) shigongshu … Requests left today: 8/10 Ask for all (grey)");
    EXPECT_FALSE(window.get("AN_QiuZhu").enabled());
    pilot.tap("speedUpBtn");
    pilot.wait(0.5f);
    pilot.tap("queding");
    // Either work may be the one whose button was tapped, so the two kinds of message are added
    // up.
    EXPECT_EQ(asked("SceCitySpeed") + asked("SceTechnologySpeed"), 1);

    // With both actions gone, the player has no work left and the list must show its text for
    // being empty.
    lord.mutable_city()->clear_action();
    lord.mutable_technology()->clear_action();
    tell();
    picture("nothing", "You aren't building or researching anything");
    EXPECT_EQ(window.textOf("kongbai_1/wenzi"), phrase("KV_UNION_HELP_EMPTY_TIP"));
}

TEST_P(UnionHelpWindowTest, SaysWhenTodaysRequestsAreUsedUp) {
    // One request is left for two works. Asking for all sends that one and then tells the player
    // that there were too few.
    lord.mutable_alliance()->set_helpsentnum(1);
    tell(lord.alliance());
    openWindow("UnionHelpWindow");
    pilot.wait(0.5f);
    pilot.tap("AN_QiuZhu");
    EXPECT_EQ(asked("SceUnionHelpRequest"), 1);
    picture("too_few", "You have too few requests left");
}

TEST_P(UnionHelpWindowTest, HelpsOthers) {
    const auto& window = *openWindow("UnionHelpWindow", {.tab = 2});
    picture("others",
            "Dalebarrow Studies: Better Bows, level 10 Helped 20% 1/5 Help … Second Barracks, level 13 "
            "Helped 40% 2/5");
    pb::SseUnionHelpListUpdate news;
    *news.mutable_help() = lord.alliance_help().help(0);
    // A new uid makes the copy a request of its own rather than an update of the first one, which
    // brings the list to five.
    news.mutable_help()->set_uid("late");
    server.send(news);
    EXPECT_EQ(UnionHelpData->others().size(), 5u);
    pilot.tap("page_2/AN_QiuZhu");
    // Helping everybody takes one message, however many requests there are.
    EXPECT_EQ(asked("SceUnionHelp"), 1);
    EXPECT_FALSE(window.get("page_2/AN_QiuZhu").enabled()) << "until the answer has come";

    lord.mutable_alliance_help()->clear_help();
    tell(lord.alliance_help());
    picture("nobody", "Help all (grey)");
    EXPECT_FALSE(window.get("page_2/AN_QiuZhu").enabled());

    // An alliance message without content means that the lord has none any more, which must close
    // the window.
    tell(pb::SseUnion());  // expelled
    pilot.wait(0.5f);
    EXPECT_EQ(DialogManager->find<BaseWindow>(), nullptr);
}

}  // namespace
}  // namespace korvalt
