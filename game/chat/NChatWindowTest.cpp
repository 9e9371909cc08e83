/*
 * Drives the chat window as a player would, with a fake server on the other side. The fixture logs
 * in and opens the window; the tests then let the server tell lines, tap and type, and compare the
 * window with what the server has heard. Many waits matter, because the window treats quick taps
 * and freshly returned lines differently from later ones.
 */
#include "game/chat/NChatWindow.h"

#include <gmock/gmock.h>

#include "base/Config.h"
#include "engine/Stage.h"
#include "engine/TextInput.h"
#include "game/chat/ChatAlertWindow.h"
#include "game/mail/BattleReportWindow.h"
#include "game/testing/GameTest.h"
#include "net/Events.h"
#include "protocol/union.pb.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

using testing::HasSubstr;

constexpr const char *field = "ImageView_liaotianqu", *sendButton = "Button_fasong",
                     *partnerName = "partner/name", *joinButton = "jiaru";

class NChatWindowTest : public OnAllScreens<GameTest> {
protected:
    // The uid is set before the login event; lines from "8" are the player's own from then on.
    NChatWindowTest() : OnAllScreens("chat") {
        Config->setUid("8");
        Config->dispather.send(entryGameOk);
        window = open<NChatWindow>();
        pilot.wait(0.5f);
    }

    // The name serves as uid too, and vip 4 shows as the sign of level 3. Names and words stand
    // between single quotes in the message, so they can't contain an apostrophe.
    void hear(int channel, const std::string& who, const std::string& said) {
        tell<pb::SseChat>("type: " + std::to_string(channel) + " uid: '" + who + "' name: '" + who +
                          "' vip: 4 time: 1700000000 text: '" + said + "'");
    }
    void choose(int tab) {
        window->changeTabWithIndex(tab);
        pilot.wait(0.5f);
    }
    // Replaces the whole text at once. Where single keys or Enter matter, the tests use the
    // pilot's or the stage's typing instead.
    void type(const std::string& said) { window->text(field, said); }
    ListPanel& list() const {
        const View page = window->get("page_" + std::to_string(window->tab()));
        return dynamic_cast<ListPanel&>(*page.get("ScrollView_xunlian").children().front());
    }
    // Rows count from 1, so list().count() is the number of the last one.
    void tapRow(int number) {
        pilot.tap(&list().row(number).root());
        pilot.wait(0.5f);
    }
    // Gives an empty string when no number is shown, so the results of several tabs can be joined
    // and compared at once.
    std::string unread(int tab) const {
        const View box = window->get("CheckBox_" + std::to_string(tab));
        return box.get("numBg").visible() ? box.textOf("textField") : "";
    }
    long asked(const std::string& name) const { return std::ranges::count(server.heard, name); }

    engine::Handle<NChatWindow> window;
};

INSTANTIATE_TEST_SUITE_P(Screens, NChatWindowTest, allScreens(), screenName);

TEST_P(NChatWindowTest, CountsWhatIsSaidUnderOtherTabs) {
    choose(3);
    picture("nobody", "Nobody has written to you yet");
    for (const char* said : {"Who guards the north?", "I do."}) hear(1, "Rowan", said);
    hear(2, "Mirel", "谢谢大家的援助！");
    hear(3, "Ann", "Shall we hunt the boss?");
    // Two lines in the world, one in the alliance, and nothing for the open private tab: "2" + "1"
    // + "".
    EXPECT_EQ(unread(1) + unread(2) + unread(3), "21");
    choose(1);
    EXPECT_EQ(unread(1) + unread(2) + unread(3), "1");
    hear(3, "Ann", "Well?");
    EXPECT_EQ(unread(3), "1");

    hear(1, "Wilhelmina W",
         "The north gate needs two marches tonight, and the bridge another three, or we lose both.");
    hear(1, "8", "I will come.");
    tell<pb::SseChat>(
        "type: 4 systemNotification { notificationText { dickey: 'KV_Chat_Great_General' param { "
        "text: 'Rowan' } param { text: 'Lady Thorn' } } }");
    // The notificationId comes back as the shareId when the line is tapped.
    tell<pb::SseChat>(
        "type: 5 shareNotification { uid: '7' name: 'Rowan' vip: 1 time: 1700000000 infoType: 1 "
        "shareType: 1 notificationId: 5 notificationText { text: 'Rowan has beaten Aldous' } }");
    picture("world",
            "I do. … Who guards the north? … liaotian_vip3 Me … I will come. Korvalt: Rowan has won the "
            "great general Lady Thorn! … World (on) 1 Alliance 1 Private");
    tapRow(list().count());
    EXPECT_EQ(server.said, "infoType: 1 shareId: 5");
    // An answer with this result opens no report, but it must leave the way free for the second
    // tap to ask again.
    tell<pb::SseLoadShareData>("result: 209 infoType: 1");
    EXPECT_FALSE(DialogManager->find<BattleReportWindow>());
    tapRow(list().count());
    tell<pb::SseLoadShareData>("infoType: 1 battleShareData { uid: '7' }");
    EXPECT_TRUE(DialogManager->find<BattleReportWindow>());
    Config->dispather.send(entryGameOk);
    pilot.wait(0.1f);
    EXPECT_EQ(list().count(), 1) << "the server tells all lines again after each login";
    hear(3, "Ann", "Well?");
    EXPECT_EQ(unread(3), "1") << "a repeated line doesn't count as unread";
}

TEST_P(NChatWindowTest, ACardLeadsToPrivateLines) {
    hear(1, "Rowan", "Who guards the north?");
    // The full-width exclamation mark reaches the server as a plain one.
    type("Me！");
    pilot.tap(sendButton);
    pilot.tap(sendButton);
    pilot.wait(2);
    pilot.tap(sendButton);
    EXPECT_FALSE(AlertMsg->openBox()) << "the later taps were meant for the line that is gone";
    EXPECT_THAT(server.said, HasSubstr("text: \"Me!\""));
    EXPECT_EQ(window->textOf(field), "");
    EXPECT_EQ(list().count(), 2) << "his line shows only when the server sends it back";

    // The second tap comes while the first question is still unanswered, so only one is sent.
    tapRow(2);
    tapRow(2);
    EXPECT_EQ(asked("SceLoadUserInfo"), 1);
    tell<pb::SseLoadUserInfo>("result: 200");
    EXPECT_FALSE(DialogManager->find<ChatAlertWindow>());
    tapRow(2);
    tell<pb::SseLoadUserInfo>(
        "name: 'Rowan' uid: 'Rowan' vip: 8 level: 23 power: 123456 union: 'Thorn Pact'");
    picture("card", "Rowan liaotian_vip7 Level 23 Power 123K Thorn Pact");
    pilot.tap("TextButton_siliao");
    pilot.wait(0.5f);
    EXPECT_EQ(window->tab(), 3);
    EXPECT_EQ(window->textOf(partnerName), "Rowan");

    type("Meet me at the lake");
    hear(3, "Ann", "Psst");
    pilot.tap(sendButton);
    EXPECT_THAT(server.said, HasSubstr("uid: \"Rowan\"")) << "Ann's line must not change that";
    hear(3, "Ann", "Are you there?");
    EXPECT_EQ(window->textOf(partnerName), "Rowan") << "until he chooses another";
    // Uid and name differ here, which hear() can't express: the same lord has a new name.
    tell<pb::SseChat>("type: 3 uid: 'Rowan' name: 'Rowena' text: 'I have a new name'");
    EXPECT_EQ(window->textOf(partnerName), "Rowena");
    picture(
        "private",
        "Private Ann to me … Between you and Ann Private Me to Rowan … Rowena to me … You write to Rowena");
}

// Blanks count as nothing to say, and a private line needs a partner. Both cases bring a message
// box and leave the server alone.
TEST_P(NChatWindowTest, NothingIsSentToNobody) {
    const auto sent = server.heard.size();
    for (const int tab : {1, 3}) {
        choose(tab);
        type("  ");
        pilot.tap(sendButton);
        pilot.wait(0.5f);
        pilot.tap("queding");
        pilot.wait(0.5f);
    }
    // The loop has ended on the private tab, where nobody has written yet, so there is no partner.
    type("Hello?");
    pilot.tap(sendButton);
    pilot.wait(0.5f);
    picture("no_target", "To whom?");
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(window->textOf(field), "Hello?");
    EXPECT_EQ(server.heard.size(), sent);
}

TEST_P(NChatWindowTest, ALostLineComesBackIntoItsField) {
    const auto say = [this](const char* said) {
        type(said);
        pilot.tap(sendButton);
        EXPECT_EQ(window->textOf(field), "");
        pilot.wait(0.7f);
    };
    // The lines count as settled only after the login, so the event must follow the open
    // connection.
    const auto connectAgain = [this] {
        Transport->Connect("localhost", "1", "a");
        server.open();
        Config->dispather.send(entryGameOk);
    };
    say("Is anybody there?");
    server.close();
    picture("lost");
    EXPECT_EQ(window->textOf(field), "Is anybody there?");
    choose(3);
    EXPECT_EQ(window->textOf(field), "") << "the line was for another channel";
    choose(1);
    EXPECT_EQ(window->textOf(field), "Is anybody there?");
    connectAgain();
    // The server repeats his own line, which proves that it had arrived before the connection
    // broke.
    hear(1, "8", "Is anybody there?");
    EXPECT_EQ(window->textOf(field), "") << "the line was heard, and only the answer was lost";

    say("Hello?");
    type("Never mind");
    server.close();
    EXPECT_EQ(window->textOf(field), "Never mind");
    connectAgain();
    // The first tap sends "Never mind" and makes room for the lost "Hello?"; the second sends that
    // and leaves the field empty.
    for (const char* next : {"Hello?", ""}) {
        pilot.tap(sendButton);
        EXPECT_EQ(window->textOf(field), next) << "each in its turn";
        pilot.wait(0.7f);
    }
}

TEST_P(NChatWindowTest, SendsNoLineThatThePlayerHasntRead) {
    const auto said = [this](const char* words) { return server.said.find(words) != server.said.npos; };
    for (const char* lost : {"first", "second", "third"}) {
        type(lost);
        pilot.tap(sendButton);
    }
    server.close();
    Transport->Connect("localhost", "1", "a");
    server.open();
    pilot.wait(0.7f);
    EXPECT_EQ(window->textOf(field), "first");
    // Only the first tap sends. Each later one comes 0.25 seconds after the one before and counts
    // as part of a double tap, although 0.75 seconds pass in all.
    for (int tap = 0; tap < 4; ++tap) {
        pilot.tap(sendButton);
        pilot.wait(0.25f);
    }
    EXPECT_TRUE(said("first")) << server.said;
    EXPECT_EQ(window->textOf(field), "second");

    // What he types himself goes at once, line after line.
    type("");
    for (const char* line : {"one", "two"}) {
        pilot.type(field, line + std::string("\n"));
        EXPECT_TRUE(said(line)) << server.said;
    }
    // The field is empty, so Enter sends nothing, but it starts the pause of one second anew.
    engine::stage().textInput().enter();
    EXPECT_TRUE(said("two"));
    pilot.wait(1.1f);
    // "second" doesn't return: the player had cleared it from the field, and sending "one" made
    // the model forget it.
    EXPECT_EQ(window->textOf(field), "third");
    // "third" has been back for about 0.1 seconds, too short to have been read, so Enter doesn't
    // send it.
    engine::stage().textInput().enter();
    EXPECT_TRUE(said("two")) << server.said;
    // The field holds "third" when the keys arrive; the window takes it out and keeps what was
    // typed after it.
    engine::stage().textInput().type("four");
    EXPECT_EQ(window->textOf(field), "four") << "no letter of his own line is lost";
    engine::stage().textInput().enter();
    EXPECT_TRUE(said("four")) << server.said;
    // One second for the typing to count as over, and 0.7 more so that the tap isn't taken for a
    // double one.
    pilot.wait(1.7f);
    EXPECT_EQ(window->textOf(field), "third");
    pilot.tap(sendButton);
    EXPECT_TRUE(said("third")) << server.said;
}

TEST_P(NChatWindowTest, AnAllianceTalksAsSoonAsThePlayerIsLetIn) {
    choose(2);
    picture("no_alliance", "Join an alliance");
    EXPECT_TRUE(pilot.sees(joinButton));
    EXPECT_FALSE(pilot.sees(sendButton));
    tell<pb::SseUnion>("selfUnion { id: '5' name: 'Thorn Pact' level: 3 } job: 1");
    hear(2, "Mirel", "Welcome!");
    EXPECT_FALSE(pilot.sees(joinButton));
    EXPECT_EQ(list().count(), 1);
    picture("alliance", "Alliance liaotian_vip3 Mirel");
    // A message without an alliance means that he is no longer a member.
    tell<pb::SseUnion>("");
    EXPECT_TRUE(pilot.sees(joinButton));
    EXPECT_TRUE(ChatModel->linesIn(ChatChannel::Union).empty()) << "he hears no more of them";
}

}  // namespace
}  // namespace korvalt
