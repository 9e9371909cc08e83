/*
 * Checks the mailbox from the list down to a single letter, on every screen layout. The tests feed
 * mails in as text messages, open the window with show, and then compare pictures, the page in
 * front and the state of MailData. The player's uid is "8", and the sample mails are written
 * around that, so the same battle type can be an attack by him or on him. Answers are sent by
 * hand, so the state before an answer can be checked as well.
 */
#include "game/mail/MailWindow.h"

#include "base/Config.h"
#include "game/mail/Mails.h"
#include "game/mail/SendMailWindow.h"
#include "game/mail/SingleMailwindow.h"
#include "game/testing/GameTest.h"

namespace korvalt {
namespace {

constexpr const char *clearButton = "qingkong", *deleteButton = "shanchuyoujian",
                     *takeButton = "fujian/shanchuyoujian", *writeButton = "zaixieyifeng",
                     *sendButton = "sendBtn";

// Ids 1 and 2 are letters, the second with a gift not yet taken; 3 to 10 are reports. Their times
// rise with the ids, and the tests rely on this for the order of the rows.
constexpr const char* letters = R"(
    mail { id: 1 type: Text time: 1700000000 text { sender: "7" senderName: "Wilhelmina W" title: "Peace?"
        text: "Our farms lie side by side.\nLet us not burn them, and hunt the boss together instead. My scouts have seen him in the north, behind the lake." } }
    mail { id: 2 type: SystemText time: 1700000100 systemText { title { text: "Welcome to Korvalt, my lord" }
        text { text: "The people of your city have collected something for you." }
        item { type: Prop index: 20001 num: 3 } item { type: Gem num: 500 } item { type: Energy num: 2000 }
        item { type: Resource index: 1 num: 1250000 } item { type: Soilder index: 10001 num: 300 } take: false } }
    mail { id: 3 type: DetectReport time: 1700000200 detectReport { uid: "0" resType: 3010 } }
    mail { id: 4 type: DetectReport time: 1700000300 detectReport { uid: "7" name: "Wilhelmina W" level: 45 } }
    mail { id: 5 type: BackCityReport time: 1700000400 backCityReport { resource { type: IRON num: 5 } } }
    mail { id: 6 type: BattleReport time: 1700000500 battleReport { battle { info { type: City_Vs_Player }
        attacker { player { uid: "7" name: "Wilhelmina W" } } defender { player { uid: "8" name: "Ann" } } } } }
    mail { id: 7 type: BattleReport time: 1700000600 battleReport { battle { info { type: City_Vs_Player forceAttack: true }
        attacker { player { uid: "8" name: "Ann" } } defender { player { uid: "7" name: "Wilhelmina W" } } } } }
    mail { id: 8 type: BattleReport time: 1700000700 battleReport { battle { info { type: Res_Vs_Npc resId: 1020 }
        attacker { player { uid: "8" } } } } }
    mail { id: 9 type: BattleReport time: 1700000800 battleReport { battle { info { type: WorldBoss resId: 1 }
        attacker { player { uid: "8" } } } } }
    mail { id: 10 type: BattleReport time: 1700000900 battleReport { battle { info { type: Res_Vs_Occupier }
        attacker { player { uid: "7" name: "Wilhelmina W" } } defender { player { uid: "8" } } } } })";

// A third letter, which arrives in a message of its own. MailData knows it as -90, so it can't
// clash with an ordinary mail.
constexpr const char* rewards = R"(mail { id: 90 type: SystemReward time: 1700001000 systemText {
    title { text: "Rank 3 in the arena" } text { text: "Well fought!" } item { type: Gem num: 5 } } })";

class MailWindowTest : public OnAllScreens<GameTest> {
protected:
    // Makes the player "Ann" of the sample battles; the uid must be set before any mail is read.
    MailWindowTest() : OnAllScreens("mail") { Config->setUid("8"); }

    // Taps, and waits until what opens or closes has come to rest.
    void tap(engine::Pilot::Target target) {
        pilot.tap(target);
        pilot.wait(0.5f);
    }
    void tapRow(int tab, int number) {
        // The list is the first child of its place. The cast to a reference throws if that ever
        // changes, so the test fails there and doesn't tap something else.
        const Widget& place = pilot.get<Widget>("page_" + std::to_string(tab) + "/ScrollView_youjian");
        tap(&dynamic_cast<ListPanel&>(*place.children().front()).row(number).root());
    }
    // Opens the window anew, because the first page is chosen only when it is built.
    BaseWindow& show() {
        DialogManager->closeAll();
        pilot.wait(0.5f);
        BaseWindow& window = open<MailWindow>();
        pilot.wait(0.5f);
        return window;
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, MailWindowTest, allScreens(), screenName);

TEST_P(MailWindowTest, OpensWhereSomethingIsUnread) {
    // Without any mail it opens on the letters.
    EXPECT_EQ(show().tab(), 1);
    picture("none");
    tell<pb::SseMail>(letters);
    tell<pb::SseRewardMail>(rewards);
    // Both boxes have unread mail, three letters and eight reports, and the letters come first.
    EXPECT_EQ(show().tab(), 1);
    picture("received", "Rank 3 in the arena … Unread: 3 All: 3 Clear all (grey) 3 Received (on) 8 Reports");
    // Now only reports are unread, so the next window must open on them.
    for (const int id : {1, 2, -90}) MailData->markRead(id);
    picture("read", "Unread: 0 All: 3 Clear all Received (on) 8 Reports");
    EXPECT_EQ(show().tab(), 2);
    picture("reports",
            "Wilhelmina W attacked your army Victory … Attack on The Stone Giant (Level 20) … Attack on Farm "
            "(Level 20) Defeat … Forced attack on Wilhelmina W Defeat … Wilhelmina W attacked you Victory");
    tap(clearButton);
    picture("clear_reports", "All read and unread reports go, for good.");
    // This report arrives between the question and the answer, so the clearing must leave it
    // alone.
    tell<pb::SseMailUpdate>("mail { id: 11 type: DetectReport time: 1700001100 }");
    tap("queding");
    picture("cleared_reports", "All: 1 Clear all");
    EXPECT_TRUE(MailData->find(11)) << "it wasn't there when he was asked";
    // With nothing unread in either box, the letters are in front again.
    MailData->markRead(11);
    EXPECT_EQ(show().tab(), 1);

    tap(clearButton);
    picture("clear");
    tap("queding");
    picture("cleared", "Welcome to Korvalt, my lord … All: 1 Clear all (grey)");
    // The plain letter and the prize go, but the letter whose gift is still inside stays, and the
    // button is disabled because nothing else can be cleared.
    EXPECT_FALSE(MailData->find(1));
    EXPECT_TRUE(MailData->find(2)) << "its items aren't taken";
    EXPECT_FALSE(MailData->find(-90));
    EXPECT_FALSE(pilot.get<Widget>(clearButton).enabled());
    // Only report 11 is left, and although it is read, an empty box of letters gives way to it.
    MailData->remove(2);
    EXPECT_EQ(show().tab(), 2);
}

TEST_P(MailWindowTest, ReportsSayWhatHappenedAndToWhom) {
    LanguageManager->changeLang("en");
    tell<pb::SseMail>(letters);
    // The flag tells whether somebody attacked the player. Mails 6 and 7 are the same kind of
    // battle with the sides changed, so only the first counts. Mail 10 struck his army and not his
    // city, but it counts, too.
    const std::tuple<int, const char*, bool> cases[] = {
        {3, "Scout report: Quarry (Level 10)", false},
        {4, "Scout report: Wilhelmina W (Level 45)", false},
        {5, "Gathering report: Iron Mine", false},
        {6, "Wilhelmina W attacked you", true},
        {7, "Forced attack on Wilhelmina W", false},
        {8, "Attack on Farm (Level 20)", false},
        {9, "Attack on The Stone Giant (Level 20)", false},
        {10, "Wilhelmina W attacked your army", true},
    };
    for (const auto& [id, title, attacked] : cases) {
        EXPECT_EQ(titleOf(*MailData->find(id)), title);
        EXPECT_EQ(isAttack(*MailData->find(id)), attacked) << title;
    }
}

TEST_P(MailWindowTest, HandsOverWhatCameWithALetter) {
    tell<pb::SseMail>(letters);
    show();
    // Rows count from 1 with the latest on top, so this is mail 2.
    tapRow(1, 1);
    picture(
        "gift",
        "Delete (grey) item_20001 x3 gem x500 jianglingjingyan x2000 food x1.25M bing_10001 x300 Collect");
    const View letter = *DialogManager->find<SingleMailwindow>();
    // A letter can't be deleted while its gift is inside.
    EXPECT_FALSE(letter.get(deleteButton).enabled());
    tap(takeButton);
    // The order is under way, so a second tap can't ask for the gift again.
    EXPECT_FALSE(pilot.get<Widget>(takeButton).enabled());
    // A refusal: the gift stays in the letter, and the button has to work again for the next try.
    tell<pb::SseMailItemTake>("result: 200");
    pilot.wait(0.5f);
    EXPECT_TRUE(hasItems(*MailData->find(2)));
    tap(takeButton);
    tell<pb::SseMailItemTake>("result: 0");
    picture("taken", "bing_10001 x300 yes Collected");
    EXPECT_FALSE(pilot.sees(takeButton));
    // The path of the take button ends in the same name, so the widget itself is tapped.
    tap(&letter.get(deleteButton));
    EXPECT_FALSE(MailData->find(2));
    EXPECT_FALSE(DialogManager->find<SingleMailwindow>());
}

TEST_P(MailWindowTest, AnswersLetters) {
    tell<pb::SseMail>(letters);
    show();
    tapRow(1, 2);
    picture("letter", "Peace? From: Wilhelmina W");
    // Opening the letter has marked it as read, which leaves the one with the gift.
    EXPECT_EQ(MailData->unread(Mailbox::Letters), 1);
    tap(writeButton);
    // Nothing has been written yet, so this brings up a notice and not an order.
    tap(sendButton);
    picture("unwritten");
    tap("queding");
    pilot.type("wenbenkuang", "It shall be so.\nAnn");
    pilot.type("biaotikuang", "Re: Peace at the lake");
    // Closing without sending must keep the text as a draft for this receiver.
    tap("Button_guanbi");
    MailData->restoreOriginal();  // another login
    enter();
    tell<pb::SseMail>(letters);
    // Opened by the uid and name alone, the window has to find the draft again after the new
    // login.
    open<SendMailWindow>({.player = "7", .name = "Wilhelmina W"});
    pilot.wait(0.5f);
    picture("write", "To: Wilhelmina W Re: Peace at the lake");
    tap(sendButton);
    EXPECT_EQ(server.said,
              "reciever: \"7\" title: \"Re: Peace at the lake\" text: \"It shall be so.\\nAnn\"");
    // Once the server has taken the letter, the draft has done its work and is dropped.
    server.send(pb::SseMailSend());
    EXPECT_EQ(MailData->draftTo("7").title, "");
    // Turns to the third page, where the letter has been added by the answer.
    tap("CheckBox_3");
    picture("sent", "Re: Peace at the lake To: Wilhelmina W … All: 1");
    tapRow(3, 1);
    picture("sent_letter");
    tap(deleteButton);
    picture("delete");
    EXPECT_FALSE(MailData->sent().empty()) << "nothing is deleted before the player agrees";
    tap("queding");
    EXPECT_TRUE(MailData->sent().empty());
}

}  // namespace
}  // namespace korvalt
