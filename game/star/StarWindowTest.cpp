/*
 * Plays the star map as a player would, on each of the screens, with the server's messages made by
 * hand. haveStars() sets the next star and the stones, tellValues() the value of a star, and the
 * tests then tap, count the requests and compare pictures. Time matters throughout: the waits
 * decide whether a burst or a turning page is still under way when something is checked.
 */
#include "game/lord/PlayerInfoWindow.h"
#include "game/star/StarDialog.h"
#include "game/testing/LordTest.h"
#include "protocol/starmap.pb.h"
#include "state/StarMapData.h"

namespace korvalt {
namespace {

// The rich lord has won the first chapter, which opens the second constellation.
class StarWindowTest : public OnAllScreens<LordTest> {
protected:
    StarWindowTest() : OnAllScreens("stars") {}

    // The next star is an id such as 10006, the sixth of the first constellation, or -1 when all
    // are lit.
    void haveStars(int next, int stones) {
        lord.mutable_star_map()->set_currentid(next);
        lord.mutable_star_map()->set_starstone(stones);
        tell(lord.star_map());
    }
    View show() {
        const View window = open<PlayerInfoWindow>({.tab = PlayerInfoWindow::Stars});
        // Longer than the 50/60 of a second in which the next star flies in.
        pilot.wait(1.5f);
        return window;
    }
    // Uses the same key as the window, so the expected title doesn't depend on the wording.
    std::string titleOf(int constellation) const { return phrase("Star_" + std::to_string(constellation)); }
    // The server tells the value of a star, and the new one that is offered.
    void tellValues(int star, double now, double offered = 0) {
        pb::SseStarMapPointLoad values;
        values.set_pointid(star);
        // Values travel as whole ten-thousandths: 1.4 is sent as 14000. An offer of 0 means that
        // there is none.
        values.set_activeval(static_cast<int>(now * 10'000));
        values.set_resetval(static_cast<int>(offered * 10'000));
        tell(values);
        pilot.wait(0.1f);
    }
    void tapStar(const std::string& star) {
        pilot.wait(1.3f);  // a tap too soon after the last one doesn't count
        pilot.tap(star);
        pilot.wait(0.1f);
    }
    // Looks at the dialog's action button, whatever it offers at the time. A StarDialog has to be
    // open.
    bool mayAct() const { return DialogManager->find<StarDialog>()->get("TextButton_fanhui").enabled(); }
};
INSTANTIATE_TEST_SUITE_P(Screens, StarWindowTest, allScreens(), screenName);

TEST_P(StarWindowTest, TheNextStarIsLitAndTheViewFollows) {
    haveStars(10006, 9);
    const View window = show();
    picture("map", "Sword next 9 Next: Sword-6");
    tapStar("xing1/Button_6");
    picture("next", "Sword-6 … Light it sky_stone 4");
    // This sends the order and closes the dialog. No answer has come yet when the star is opened
    // again, so its button must be off.
    pilot.tap("TextButton_fanhui");
    EXPECT_EQ(asked("SceStarMapPointOpt"), 1);
    tapStar("xing1/Button_6");
    EXPECT_FALSE(mayAct()) << "the order is on its way";
    pb::SseStarMapPointOpt answer;
    answer.set_type(pb::SceStarMapPointOpt::OptT_Activite);
    tell(answer);
    DialogManager->find<StarDialog>()->close();
    // The star cost 4 of the 9 stones, and the next one is now in its place.
    haveStars(10007, 5);
    pilot.wait(0.2f);
    picture("burst");
    pilot.wait(0.4f);
    picture("shines", "5 Next: Sword-7");

    tapStar("xing1/Button_7");
    picture("last", "Soldiers in every squad +5");
    DialogManager->find<StarDialog>()->close();
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(1));
    haveStars(20001, 1);
    // Well within the burst, which takes 50/60 of a second.
    pilot.wait(0.3f);
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(1)) << "the view moves on only after the burst";
    pilot.wait(2);
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(2));
    tapStar("xing2/Button_1");
    EXPECT_FALSE(mayAct()) << "the star costs more than he has";
    picture("too dear", "Possible values: 2.0-6.0 Back Light it sky_stone 6 (grey)");
}

TEST_P(StarWindowTest, ALitStarGetsAnotherValueThatThePlayerMayRefuse) {
    haveStars(20003, 9);
    const View window = show();
    // The map opens at constellation 2, where the next star is, so the lit star is one page back.
    pilot.tap("Button_fanye_z");
    pilot.wait(0.5f);
    tapStar("xing1/Button_3");
    EXPECT_FALSE(mayAct()) << "its value isn't known yet";
    tellValues(10003, 1.4);
    picture("lit", "Now Intelligence of all generals + 1.4 Possible values: 1.0-3.0 Back Reset sky_stone 2");
    pilot.tap("TextButton_fanhui");
    pb::SseStarMapPointOpt drawn;
    drawn.set_type(pb::SceStarMapPointOpt::OptT_Reset);
    drawn.set_pointid(10003);
    // The dialog closed with the tap, and no star is tapped before the next picture: the dialog
    // must come back by itself to offer the choice.
    tell(drawn);
    // The new draw cost 2 of the 9 stones.
    haveStars(20003, 7);
    tellValues(10003, 1.4, 2.9);
    picture("choice", "Now Intelligence of all generals + 1.4 New Intelligence of all generals + 2.9 up");
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(1)) << "the view stays";
    pilot.tap("TextButton_fanhui");
    EXPECT_EQ(asked("SceStarMapPointValueOpt"), 1);
    pb::SseStarMapPointValueOpt refusal;
    refusal.set_result(-1);
    tell(refusal);
    EXPECT_FALSE(pilot.sees("sec_goumaichenggong")) << "only 0 is a success";
    DialogManager->closeAll(true);
    pilot.wait(0.5f);

    // If the player's choice was lost on its way to the server, he is asked again.
    show();
    pilot.tap("Button_fanye_z");
    pilot.wait(0.5f);
    tapStar("xing1/Button_3");
    // The offer is lower than the present value, so the arrow must point down.
    tellValues(10003, 1.4, 1.1);
    picture("worse", "New Intelligence of all generals + 1.1 down");
    // During a choice this button says to keep the old value, and that answer goes to the server
    // as well. The count goes on from the first choice, hence 2.
    pilot.tap("TextButton_jihuo");
    EXPECT_EQ(asked("SceStarMapPointValueOpt"), 2);
    tapStar("xing1/Button_4");
    // 3 is the top of the range, so another draw could gain nothing.
    tellValues(10004, 3);
    EXPECT_FALSE(mayAct()) << "it has the best value already";
    DialogManager->find<StarDialog>()->close();
    tapStar("xing1/Button_7");
    EXPECT_FALSE(mayAct()) << "it has only this value";
    picture("last lit", "Soldiers in every squad +5 … Reset (grey)");
}

TEST_P(StarWindowTest, ClosedConstellationsSayWhy) {
    // With all stars lit, the map opens at the last constellation. The stars count as lit, yet its
    // chapter isn't won, so the reason is shown.
    haveStars(-1, 12'345);
    View window = show();
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(12));
    picture("all", "Win this chapter first: The Grey Company … 12345 Every star shines");
    // An empty message stands for the refusal. Its missing fields must not be taken for a count of
    // zero.
    tell(pb::SseStarMap());
    EXPECT_EQ(StarMapData->starStones(), 12'345) << "a refusal must not change the number";
    DialogManager->closeAll(true);

    haveStars(20001, 0);
    window = show();
    EXPECT_FALSE(window.get("jiesuo").visible());
    // One page on from constellation 2, to the first one that is still closed.
    pilot.drag("ScrollView", {-150, 0});
    pilot.wait(0.5f);
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(3));
    EXPECT_TRUE(window.get("jiesuo").visible());
    picture("closed", "Horse locked Win this chapter first: The Toll Bridge … 0 Next: Bow-1");
    // Too short a drag to turn the page, so the view must come back to constellation 3.
    pilot.drag("ScrollView", {90, 0});
    pilot.wait(0.5f);
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(3));
    DialogManager->closeAll(true);

    // One level below the limit. No constellation can be opened then, so even the arrow to the
    // next page is missing.
    lord.mutable_user()->set_level(9);
    tell(lord.user());
    haveStars(10001, 0);
    window = show();
    EXPECT_EQ(window.textOf("name/Label_name"), titleOf(1));
    EXPECT_FALSE(window.get("Button_fanye_y").visible());
    picture("too early", "Sword locked Opens at lord level 10");
}

}  // namespace
}  // namespace korvalt
