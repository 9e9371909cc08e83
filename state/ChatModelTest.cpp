/*
 * Drives ChatModel through the test server as the player with uid "8" and compares the lines as
 * "speaker: words". Lines are taken by a timer, so a test has to step the stage after sending
 * before it looks. The tests cover the sorting into channels, private conversations with refused
 * lines, lines whose answers were lost across a new login, and the guard against texts that crash
 * the game.
 */
#include "state/ChatModel.h"

#include <gmock/gmock.h>

#include "base/Config.h"
#include "base/Language.h"
#include "base/ServerTimeData.h"
#include "host/Files.h"
#include "net/Events.h"
#include "protocol/session.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// With id 0 the message has no uniqid, so the crash guard doesn't note it. The name follows from
// the uid, as "Lord 7", which the expected texts rely on.
pb::SseChat line(pb::SseChat::ChatType type, const std::string& uid, const std::string& text,
                 std::int64_t id = 0) {
    pb::SseChat line;
    line.set_type(type);
    line.set_uid(uid);
    line.set_name("Lord " + uid);
    line.set_text(text);
    line.set_vip(4);
    if (id != 0) line.set_uniqid(id);
    return line;
}

class ChatModelTest : public StateTest {
protected:
    ChatModelTest() {
        // The uid must be set before the login is announced, as the store then notes the lord and
        // reads his file of broken texts.
        Config->setUid("8");
        Config->dispather.send(entryGameOk);
    }

    void hear(const pb::SseChat& line) {
        server.send(line);
        // Lets the timer of the store fire; until then the line only waits in heard_.
        stage.step();
    }
    static std::vector<std::string> told(ChatChannel channel) {
        std::vector<std::string> told;
        for (const ChatLine& line : ChatModel->linesIn(channel))
            told.push_back(speakerOf(line) + ": " + wordsOf(line));
        return told;
    }
    // Refuses the private line with this chatId, while others keep waiting.
    void refuse(int chatId) {
        pb::SseChatPrivate answer;
        answer.set_result(200);
        answer.set_chatid(chatId);
        server.send(answer);
    }

    const std::string tip = phrase("KV_System") + ": " + phrase("KV_SYS_TIP");
};

TEST_F(ChatModelTest, EachLineComesToItsChannel) {
    int changes = 0;
    const Subscription counting = ChatModel->changed.subscribe([&] { ++changes; });
    pb::SseChat news = line(pb::SseChat::System, "7", ""), share = line(pb::SseChat::Share, "", "");
    news.mutable_systemnotification()->mutable_notificationtext()->set_text("Hear, hear!");
    share.mutable_sharenotification()->set_uid("8");
    share.mutable_sharenotification()->set_name("Me Myself");
    share.mutable_sharenotification()->set_sharetype(pb::SceShareInfo::UnionShare);
    share.mutable_sharenotification()->mutable_notificationtext()->set_text("A battle");
    pb::SseChatSync sync;
    // The type 9 is no chat type: its "?" must show up in no channel.
    for (const auto& one : {line(pb::SseChat::World, "7", "Hi"), line(pb::SseChat::World, "8", "Ho"), news,
                            share, line(static_cast<pb::SseChat::ChatType>(9), "7", "?")})
        *sync.add_chatmsg() = one;
    server.send(sync);
    stage.step();
    // Five messages in one sync are taken in one step and so make one change.
    EXPECT_EQ(changes, 1);
    EXPECT_THAT(told(ChatChannel::World),
                ElementsAre(tip, "Lord 7: Hi", "Me: Ho", phrase("KV_System") + ": Hear, hear!"));
    EXPECT_THAT(told(ChatChannel::Union), ElementsAre("Me: A battle"));

    Config->dispather.send(entryGameOk);
    EXPECT_EQ(changes, 2) << "so that an open chat empties itself";
    EXPECT_THAT(told(ChatChannel::World), ElementsAre(tip));
    for (int i = 0; i < 60; ++i) hear(line(pb::SseChat::World, "7", std::to_string(i)));
    EXPECT_EQ(told(ChatChannel::World).size(), ChatStore::most);
    EXPECT_EQ(told(ChatChannel::World).front(), "Lord 7: 11");
}

TEST_F(ChatModelTest, PrivateLinesNameTheirPartner) {
    hear(line(pb::SseChat::Private, "A", "one"));
    hear(line(pb::SseChat::Private, "A", "two"));
    const std::string system = phrase("KV_System") + ": ";
    const std::string withA = system + phrase("KV_Chat_Private", "Lord A"),
                      withB = system + phrase("KV_Chat_Private", "Lord B");
    // The full-width mark is replaced in what is sent, but the player goes on seeing what he
    // typed.
    EXPECT_TRUE(ChatModel->say(ChatChannel::Private, "three！", {.uid = "B", .name = "Lord B"}));
    EXPECT_THAT(server.said, HasSubstr("three!")) << "in plain punctuation";
    const auto all = told(ChatChannel::Private);
    EXPECT_THAT(all,
                ElementsAre(withA, "Lord A to me: one", "Lord A to me: two", withB, "Me to Lord B: three！"));
    const int first = ChatModel->linesIn(ChatChannel::Private).back().chatId;

    // Only the refused line goes, and with it the line that names its partner.
    ChatModel->say(ChatChannel::Private, "four", {.uid = "A", .name = "Lord A"});
    refuse(first);
    // Headings are made anew from the kept lines, so B's vanishes with his only line. "four" then
    // follows A's earlier lines directly and needs no second heading.
    EXPECT_THAT(told(ChatChannel::Private),
                ElementsAre(withA, "Lord A to me: one", "Lord A to me: two", "Me to Lord A: four"));
    server.close();
    EXPECT_FALSE(ChatModel->say(ChatChannel::Private, "five", {.uid = "A"}));
}

TEST_F(ChatModelTest, WhatNobodyHasHeardCanBeSaidAgain) {
    const ChatPartner ann{.uid = "A", .name = "Lord A"};
    const auto unheard = [](ChatChannel channel, const char* partner = "") {
        std::vector<std::string> words;
        for (const ChatLine& line : ChatModel->unheard(channel, partner)) words.push_back(line.text);
        return words;
    };
    const auto saidBy8 = [](const char* text, int time) {
        auto said = line(pb::SseChat::World, "8", text);
        said.set_time(time);
        return said;
    };
    ChatModel->say(ChatChannel::World, "Granted");
    server.send(pb::SseChatWorld());
    // This device is a second ahead of the server.
    const auto now = static_cast<int>(ServerTimeData->serverNowTimeS()) - 1;
    hear(saidBy8("Granted", now));
    ChatModel->say(ChatChannel::Private, "Granted", ann);
    server.send(pb::SseChatPrivate());
    // "Granted" is said in World a second time, now without an answer. After the login, one
    // retelling has to count for the first time only.
    for (const char* words : {"Granted", "Hi！", "Who is there?"}) ChatModel->say(ChatChannel::World, words);
    ChatModel->say(ChatChannel::Private, "Psst", ann);
    EXPECT_THAT(unheard(ChatChannel::World), IsEmpty()) << "their answers may come";
    // Closing the connection ends the wait for all answers: "Psst" disappears from the private
    // channel, and all four open lines can be said again.
    server.close();
    EXPECT_THAT(unheard(ChatChannel::World), ElementsAre("Granted", "Hi！", "Who is there?"));
    EXPECT_THAT(unheard(ChatChannel::Private, "A"), ElementsAre("Psst"));
    EXPECT_THAT(unheard(ChatChannel::Private, "B"), IsEmpty());
    EXPECT_EQ(ChatModel->linesIn(ChatChannel::Private).back().text, "Granted") << "the other wasn't said";

    // After the next login, the server sends what others have heard, and older lines.
    modules.restoreOriginal();
    Transport->Connect("localhost", "1", "a");
    server.open();
    Config->dispather.send(entryGameOk);
    // This time is before the newest line known from the last connection, so it is an older line
    // with the same words and doesn't confirm the recent one.
    hear(saidBy8("Who is there?", now - 100));
    hear(saidBy8("Granted", now));
    // Comes from the same second as the newest known line, but wasn't heard before the break. So
    // it does confirm "Hi！", despite the other punctuation.
    hear(saidBy8("Hi!", now));
    EXPECT_THAT(unheard(ChatChannel::World), ElementsAre("Granted", "Who is there?"))
        << "the first was heard only once";
    ChatModel->forget(ChatModel->unheard(ChatChannel::World, "").front().chatId);

    // The connection holds, but this answer never comes.
    ChatModel->say(ChatChannel::World, "Anybody?");
    EXPECT_THAT(unheard(ChatChannel::World), ElementsAre("Who is there?"));
    // After 16 seconds in steps of 1/60, about 960 of them, and a sign of life from the server,
    // the unanswered line counts as lost.
    for (float gone = 0; gone < 16; gone += 1 / 60.f) stage.step();
    server.send(pb::SseHeartBeat());
    stage.step();
    EXPECT_THAT(unheard(ChatChannel::World), ElementsAre("Who is there?", "Anybody?"));

    Config->setUid("9");
    Config->dispather.send(entryGameOk);
    EXPECT_THAT(unheard(ChatChannel::World), IsEmpty()) << "another lord";
}

TEST_F(ChatModelTest, ATextThatEndedTheGameIsNeverDrawnAgain) {
    constexpr std::int64_t id = 1'234'567'890'123'456'789;
    ChatCrashTempHandler guard;
    guard.init();
    std::string during;
    // Reads the file in the middle of drawing, which is the state that a crash would leave behind.
    guard.render({std::to_string(id)}, [&] { during = *host::readFile("8ChatCrashMsgs.txt"); });
    EXPECT_THAT(during, HasSubstr(std::to_string(id)));
    EXPECT_THAT(*host::readFile("8ChatCrashMsgs.txt"), Not(HasSubstr("1234"))) << "it got through";

    // Puts that state back as if the game had ended there; the login below makes the store read
    // it.
    ASSERT_TRUE(host::writeFile("8ChatCrashMsgs.txt", during));
    Config->dispather.send(entryGameOk);
    hear(line(pb::SseChat::World, "7", "Boom", id));
    // The id differs in its last digit alone. Numbers of this size lose such a digit as a double,
    // so this also checks that ids are compared as exact strings.
    hear(line(pb::SseChat::World, "7", "Hi", id + 1));
    EXPECT_THAT(told(ChatChannel::World),
                ElementsAre(tip, "Lord 7: " + phrase("KV_INVALIDE_CHAR"), "Lord 7: Hi"));
    // Drawing "Hi" adds its id and removes it again, while the broken one is written back each
    // time.
    EXPECT_EQ(*host::readFile("8ChatCrashMsgs.txt"), during) << "it stays there";
}

}  // namespace
}  // namespace korvalt
