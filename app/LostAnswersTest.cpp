// Answers that never come, or come when the player has long gone on: he is told nothing false, and nothing is
// lost of what he has written or may take.
#include "app/testing/AgreementTest.h"
#include "game/chat/NChatWindow.h"
#include "game/mail/SendMailWindow.h"
#include "net/ConnectServerManager.h"
#include "server/rules/Mail.h"
#include "server/testing/Client.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using server::Mischief;

// An answer can be missing in several ways: the server doesn't hear the request (deaf), acts but
// stays silent (mute), loses the connection (cut) or is late (delay). Each trouble lasts until
// behave ends it, so the moment of that call decides what is lost.
class LostAnswersTest : public AgreementTest {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        bell_.enterGame("Bell");
        bell = server->player("Bell").uid();
        timePasses();
    }

    void behave() {
        server->misbehave([](Mischief& mischief) { mischief = {}; });
    }
    // Answers come in the order of the requests.
    void waitForAnswers() {
        bool heard = false;
        // Once the heartbeat is answered, whatever was asked before it has had its turn. What the
        // answer says doesn't matter.
        const auto asking = Transport->ask(pb::SceHeartBeat(), [&](const auto*) { heard = true; });
        road.waitUntil("the next answer", [&] { return heard; });
    }
    // The server never gets to know of it, and the connection holds.
    void unheard(const std::function<void()>& act) {
        server->misbehave([](Mischief& mischief) { mischief.deaf = true; });
        act();
        // The server may listen again only after the request has reached it and been ignored; an
        // earlier end of the trouble could let the request through.
        waitForAnswers();
        behave();
    }
    // Nothing comes through for 17 seconds, and then all of it.
    void standStill(const std::function<void()>& act) {
        server->misbehave([](Mischief& mischief) { mischief.delay = 200; });
        const double begun = host::getTimer();
        act();
        // The time that the act itself took is subtracted: after 3000 milliseconds of tapping, 14
        // seconds are left to wait.
        pilot.wait(17 - static_cast<float>(host::getTimer() - begun) / 1000);
        behave();
    }

    std::string bell;

private:
    // Built together with the test object and before SetUp, so the base class must already have
    // its server by then.
    server::Client bell_{server.address()};
};

TEST_F(LostAnswersTest, NoLineOfTheChatVanishes) {
    constexpr const char *field = "ImageView_liaotianqu", *sendButton = "Button_fasong";
    pilot.tap("Button_liaotian");
    pilot.wait(0.5f);
    // The reference is used through both channels and several logins, so the window has to stay
    // open all the time.
    auto& chat = *DialogManager->find<NChatWindow>();
    for (const ChatChannel channel : {ChatChannel::World, ChatChannel::Private}) {
        SCOPED_TRACE(nameOf(channel));
        if (channel == ChatChannel::Private) chat.chatWith({.uid = bell, .name = "Bell"});
        const auto say = [&](const char* line) {
            chat.text(field, line);
            pilot.tap(sendButton);
            EXPECT_EQ(chat.textOf(field), "");
        };
        // Compares all of the player's own lines in this channel, each followed by a space, so a
        // line that is missing, doubled or out of order shows up. The field must be empty too, or
        // the text would be both said and offered again.
        const auto expectSaid = [&](const std::string& lines) {
            std::string said;
            EXPECT_TRUE(pilot.until([&] {
                said.clear();
                for (const ChatLine& line : ChatModel->linesIn(channel))
                    if (line.isMine) said += line.text + " ";
                return said == lines && chat.textOf(field).empty();
            })) << said
                << "and in the field: " << chat.textOf(field);
        };

        unheard([&] { say("One"); });
        // The server never heard the line. The restart forces a new login, after which the text
        // must be back in the field to be sent again.
        server.stop();
        pilot.wait(1);
        server.start();
        ASSERT_TRUE(entersAgain());
        EXPECT_EQ(chat.textOf(field), "One");
        pilot.tap(sendButton);
        expectSaid("One ");
        waitForAnswers();  // a private line is shown before the server has it

        server->misbehave([](Mischief& mischief) { mischief.cut = true; });
        say("Two");
        ASSERT_TRUE(entersAgain());
        expectSaid("One Two ");  // only the answer was lost

        // A late line isn't a lost one: if the text came back into the field now, the player could
        // send it twice.
        standStill([&] { say("Three"); });
        EXPECT_EQ(chat.textOf(field), "") << "it may still be heard";
        expectSaid("One Two Three ");

        // This time the connection holds and no login clears things up, so the client has to give
        // the line up by itself.
        unheard([&] { say("Four"); });
        EXPECT_TRUE(pilot.until([&] { return chat.textOf(field) == "Four"; }, 40));
        pilot.tap(sendButton);
        expectSaid("One Two Three Four ");
    }
}

TEST_F(LostAnswersTest, EachGiftIsTakenOrStillThere) {
    server->change(lord, [](server::Player& ada) {
        // Five letters, so that each trouble gets a fresh one: 3 and 4 are delayed, 0 is unheard,
        // 1 goes through and 2 is taken without an answer. The list is copied once, which keeps
        // these numbers on the same letters.
        for (int i = 0; i < 5; ++i)
            server::enclose(server::writeText(ada, pb::PB_Mail::SystemText, "KV_LETTER_WELCOME"),
                            pb::PB_Item::Gem, 0, 5);
    });
    expectTheSame("the letters");
    const std::vector<Mail> letters = MailData->mails(Mailbox::Letters);
    const auto hasGift = [&](int letter) { return hasItems(*MailData->find(letters[letter]->id())); };
    const auto take = [&](int letter) {
        constexpr const char* takeButton = "fujian/shanchuyoujian";
        DialogManager->closeAll(true);
        pilot.wait(0.6f);
        openWindow("SingleMailwindow", {.letter = letters[letter]->id()});
        road.waitFor(takeButton);
        pilot.tap(takeButton);
    };

    standStill([&] {
        take(3);
        take(4);
    });
    road.waitUntil("both gifts", [&] { return !hasGift(3) && !hasGift(4); });
    expectTheSame("the line stood still");

    unheard([&] { take(0); });
    // The answer for this letter mustn't be mistaken for one to the unheard request before it:
    // gift 1 goes, gift 0 stays.
    take(1);
    road.waitUntil("the second gift", [&] { return !hasGift(1); });
    EXPECT_TRUE(hasGift(0));
    expectTheSame("one wasn't heard");

    const auto left = [this] { return server->player(lord).letter_size(); };  // with a gift
    const int before = left();
    server->misbehave([](Mischief& mischief) { mischief.mute = true; });
    take(2);
    // Waits for the server to act before it may speak again, so that just the answer is lost.
    road.waitUntil("the deed", [&] { return left() < before; });
    behave();
    EXPECT_TRUE(pilot.until([&] { return !hasGift(2); }, 40));
    take(0);
    road.waitUntil("the first gift", [&] { return !hasGift(0); });
    expectTheSame("in the end");
}

TEST_F(LostAnswersTest, ALetterHasArrivedOrItsWriterIsTold) {
    const auto write = [&](const char* title) {
        DialogManager->closeAll(true);
        pilot.wait(0.6f);
        open<SendMailWindow>({.player = bell, .name = "Bell"});
        road.waitFor("sendBtn");
        DialogManager->find<SendMailWindow>()->text("biaotikuang", title);
        pilot.type("wenbenkuang", "!");
        pilot.tap("sendBtn");
    };
    const auto sent = [] {
        std::string titles;
        for (const SentMail& mail : MailData->sent()) titles += mail.title + " ";
        return titles;
    };
    standStill([&] {
        write("One");
        write("Two");
    });
    road.waitUntil("both letters", [&] { return sent() == "One Two "; });
    pilot.wait(1);
    // Both letters arrived late but did arrive, so the writer must not have been warned.
    EXPECT_FALSE(AlertMsg->openBox());

    unheard([&] { write("Three"); });
    write("Four");
    road.waitUntil(
        "the doubt", [] { return AlertMsg->openBox("KV_MAIL_UNCERTAIN"); }, 40);
    pilot.wait(0.5f);
    road.picture("uncertain");
    // Neither "Three", whose fate is open, nor "Four", written after it, counts as sent while the
    // question stands.
    EXPECT_EQ(sent(), "One Two ");
}

TEST_F(LostAnswersTest, TheNextLoginKnowsWhatWasUnanswered) {
    // The first way logs in again within the running game, the second starts it anew, so what was
    // unanswered must survive both.
    const std::function<void()> leaves[] = {[] { ConnectServerManager->relogin(); },
                                            [this] { startAgain(); }};
    for (const auto& leave : leaves) {
        server->change(lord, [](server::Player& ada) {
            server::enclose(server::writeText(ada, pb::PB_Mail::SystemText, "KV_LETTER_WELCOME"),
                            pb::PB_Item::Gem, 0, 5);
        });
        expectTheSame("a gift");
        pilot.wait(4);  // until it is on the device
        // The newest letter is expected in front; otherwise the second round would pick the one
        // emptied in the first.
        const int gift = MailData->mails(Mailbox::Letters).front()->id(), gems = UserData->gems();
        server->misbehave([](Mischief& mischief) { mischief.mute = true; });
        MailData->take(gift);
        MailData->send({.uid = bell, .name = "Bell", .title = "Hello", .content = "!"});
        road.waitUntil("the deed", [&] { return server->player(lord).user().gem() > gems; });
        behave();
        leave();
        road.waitFor("TextButton_jinru", 20);
        pilot.tap("TextButton_jinru");
        ASSERT_TRUE(entersAgain());
        road.agree("uncertain_after_login");
        EXPECT_FALSE(hasItems(*MailData->find(gift)));
        // The gift's fate can be read from the server's state, but the letter's text comes back as
        // a draft.
        EXPECT_EQ(MailData->draftTo(bell).title, "Hello");
    }
}

}  // namespace
}  // namespace korvalt
