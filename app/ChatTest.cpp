// Two lords talk with each other through the real server.
#include "app/testing/EachServer.h"
#include "app/testing/LocalGameTest.h"
#include "base/ItemId.h"
#include "game/battle/testing/TestBattle.h"
#include "game/chat/NChatWindow.h"
#include "game/mail/BattleReportWindow.h"
#include "server/rules/Items.h"
#include "server/rules/Mail.h"
#include "server/testing/Client.h"
#include "state/StorageData.h"
#include "state/UserData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Runs a full client as Ada beside a bare protocol client called Bell, both on one server. Ada's
// side is driven by taps and typed text and checked through the client's models, while Bell sends
// messages directly and takes the answers with next. Those answers are read in the order they
// arrive, so a message that isn't of interest must still be taken out before the one behind it.
// One test covers talk, a new name and a restart of the server, the other a battle report shared
// in the chat.
constexpr const char *field = "ImageView_liaotianqu", *sendButton = "Button_fasong";

class ChatTest : public EachServer<LocalGameTest> {
protected:
    void say(const std::string& text) {
        DialogManager->find<NChatWindow>()->text(field, text);
        pilot.tap(sendButton);
        pilot.wait(0.7f);  // nobody types the next line faster than this
    }
    // Waits until the channel holds exactly these spoken lines in this order. Lines of another
    // kind are skipped, but a missing or doubled one fails. The list lives outside the condition,
    // so that a failure can print what the last attempt found.
    bool reads(ChatChannel channel, const std::vector<std::string>& said) {
        std::vector<std::string> texts;
        const bool all = pilot.until([&] {
            // The condition is asked repeatedly, and without this the lines of earlier attempts
            // would pile up.
            texts.clear();
            for (const ChatLine& line : ChatModel->linesIn(channel))
                if (line.kind == ChatLine::Kind::Said) texts.push_back(line.text);
            return texts == said;
        });
        if (!all) ADD_FAILURE() << testing::PrintToString(texts);
        return all;
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, ChatTest, eachServer, testing::PrintToStringParamName());

TEST_P(ChatTest, LordsHearEachOtherAlsoAfterALostConnection) {
    road.enterAsNewPlayer("Ada");
    server::Client bell{server.address()};
    bell.enterGame("Bell");

    pilot.tap("Button_liaotian");
    pilot.wait(0.5f);
    say("Who is there?");
    EXPECT_EQ(bell.next<pb::SseChat>().text(), "Who is there?");
    pb::SceChatWorld answer;
    answer.set_text("I am, Bell");
    bell.send(answer);
    EXPECT_TRUE(reads(ChatChannel::World, {"Who is there?", "I am, Bell"}));

    // Private talk is addressed by uid, so the window gets the one the server gave Bell, and Bell
    // answers to the uid in Ada's Config.
    const std::string uid = server->player("Bell").uid();
    DialogManager->find<NChatWindow>()->chatWith({.uid = uid, .name = "Bell"});
    say("Psst");
    // Takes out the world line Bell said before, which came back to its own speaker. Otherwise it
    // would be mistaken for the private one.
    bell.next<pb::SseChat>();
    EXPECT_EQ(bell.next<pb::SseChat>().text(), "Psst");
    pb::SceChatPrivate secret;
    secret.set_uid(Config->uid());
    secret.set_text("Yes?");
    bell.send(secret);
    EXPECT_TRUE(reads(ChatChannel::Private, {"Psst", "Yes?"}));
    road.picture("chat");

    server->change("Ada", [](server::Player& ada) { server::giveItem(ada, ItemId::NewSeal, 1); });
    openWindow("PropChangeName");
    road.waitFor("shuru");
    pilot.type("shuru", "Eve");
    pilot.tap("queding");
    road.waitUntil("her new name", [] { return UserData->name() == "Eve"; });
    road.agree("renamed");
    // The talk with Bell is still chosen in the chat window, so this line is private too and
    // appears behind "Yes?" in the last check.
    say("Guess who");
    EXPECT_EQ(bell.next<pb::SseChat>().name(), "Eve");

    // After the restart both channels must show the same lines again, neither lost nor doubled by
    // the new login.
    server.stop();
    pilot.wait(1);
    server.start();
    EXPECT_TRUE(entersAgain());
    EXPECT_TRUE(reads(ChatChannel::World, {"Who is there?", "I am, Bell"}));
    EXPECT_TRUE(reads(ChatChannel::Private, {"Psst", "Yes?", "Guess who"}));
}

TEST_P(ChatTest, LordsSeeEachOthersBattles) {
    road.enterAsNewPlayer("Ada");
    server::Client bell{server.address()};
    bell.enterGame("Bell");
    server->change("Ada", [](server::Player& player) {
        auto& report = *server::write(player, pb::PB_Mail::BattleReport).mutable_battlereport();
        *report.mutable_battle() = TestBattle().record;
    });
    // Bound by reference, so that the wait below sees the letter arrive. A copy taken now would
    // stay empty.
    const auto& reports = MailData->mails(Mailbox::Reports);
    road.waitUntil("the report", [&] { return !reports.empty(); });
    open<BattleReportWindow>({.letter = reports.front()->id()});
    pilot.wait(0.5f);
    road.open("TextButton_fenxiang", "TextButton_shijie");
    pilot.tap("TextButton_shijie");

    // The chat carries just a notification with the kind and id of what is shared. The battle
    // itself has to be asked for with these two.
    const pb::SseShareNotification share = bell.next<pb::SseChat>().sharenotification();
    pb::SceLoadShareData request;
    request.set_infotype(share.infotype());
    request.set_shareid(share.notificationid());
    bell.send(request);
    const auto seen = bell.next<pb::SseLoadShareData>().battlesharedata();
    EXPECT_EQ(seen.uid(), server->player("Ada").uid());
    // The name comes from the record of TestBattle, which shows that the battle went from Ada's
    // letter through the share to Bell.
    EXPECT_EQ(seen.battleprofile().battlereport().battle().defender().player().name(), "Hroald");

    pb::SceShareInfo own;
    own.set_infotype(pb::SceShareInfo::Power);
    own.set_sharetype(pb::SceShareInfo::UnionShare);
    // Calling the mutable accessor marks the power data as present in the message, although
    // nothing in it is set.
    own.mutable_pwoerdata();
    bell.send(own);
    EXPECT_EQ(bell.next<pb::SseShareInfo>().result(), 8003) << "he has no alliance";

    // Now the other side: Ada opens the shared battle from the line in the chat.
    DialogManager->closeAll(true);
    pilot.wait(0.5f);
    pilot.tap("Button_liaotian");
    pilot.wait(0.5f);
    road.picture("shared_line");
    pilot.tap("chat_line");
    road.waitUntil("the shared battle", [] { return DialogManager->find<BattleReportWindow>(); });
    pilot.wait(0.5f);
    road.picture("shared_battle");
}

}  // namespace
}  // namespace korvalt
