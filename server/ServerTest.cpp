/*
 * Runs a real server and talks to it as clients do, over HTTP for accounts, stores and updates,
 * and over a web socket for the game. A test typically logs a client in, sends a request or alters
 * a player through the server's test methods, and then waits for the messages that must follow.
 * Messages wait by type until next() takes them, so a test often has to take the one of the login
 * before it gets at a later one. The names in heard show the order of arrival instead. Accounts,
 * players and chat live in files below a test folder, which is what carries them over a restart.
 */
#include "server/Server.h"

#include <gmock/gmock.h>

#include "host/Crypto.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"
#include "protocol/attack.pb.h"
#include "protocol/chat.pb.h"
#include "protocol/reward.pb.h"
#include "server/Land.h"
#include "server/Lists.h"
#include "server/rules/Alliances.h"
#include "server/rules/Mail.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"
#include "server/testing/PlainSocket.h"
#include "server/testing/Stores.h"

namespace korvalt::server {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// A client that reads nothing once it is connected.
class DeafClient {
public:
    // The answer to the upgrade is read here, and nothing after it. Whatever the server sends from
    // then on piles up on the way, which is the situation that the tests with this client need.
    explicit DeafClient(const std::string& port) : socket_(std::stoi(port), 4096) {
        socket_.say(
            "GET / HTTP/1.1\r\nHost: localhost\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
            "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n");
        socket_.hear();
    }

    // 0x81 is a complete text message in one frame. The 0x82 below is a complete binary one.
    bool sendText(const std::string& text) { return sendFrame('\x81', text); }
    bool send(const google::protobuf::Message& message) {
        // The id goes before the payload, high byte first: 0x0102 becomes the bytes 01 02.
        const std::uint16_t id = idOf(message);
        return sendFrame('\x82', std::string{static_cast<char>(id >> 8), static_cast<char>(id)} +
                                     message.SerializeAsString());
    }

private:
    // Builds the shortest form of a web socket frame, whose length has to fit into seven bits. The
    // values 126 and 127 announce longer length fields, so a payload may have 125 bytes at most.
    // The result is that of the socket, and tests wait for it to become false to learn that the
    // server has hung up.
    bool sendFrame(char kind, const std::string& payload) {
        // Clients must mask what they send, hence the bit 0x80 beside the length. A mask of four
        // zero bytes leaves the payload as it is, since it is applied by XOR.
        const std::string mask(4, '\0');
        return socket_.say(std::string{kind, static_cast<char>(0x80 | payload.size())} + mask + payload);
    }

    PlainSocket socket_;
};

// The order of the members matters: the folders must be there before the server starts, and the
// client needs the server's address. They are destroyed in reverse, so the folders outlast the
// server.
class ServerTest : public testing::Test {
protected:
    const host::TestFolders folders;
    LocalServer server;
    Client client{server.address()};

    static pb::SceCityUpgrade upgrade(int id) {
        pb::SceCityUpgrade request;
        request.set_id(id);
        return request;
    }
};

// The cases share one server and run from top to bottom, so many depend on what earlier ones have
// left behind. Moving one can change the code that others get.
TEST_F(ServerTest, AccountsAndRoles) {
    const std::string guest = client.ask("index.game", {{"mac", "1"}})["openid"];
    const std::string other = client.ask("index.game", {{"mac", "2"}})["openid"];
    const Land land(3);
    std::string neighbour;
    // Takes the first name found along the row y = 7. A role that asks for it in region 3 must get
    // 204, just as if another player had it.
    for (int x = 0; neighbour.empty(); ++x) neighbour = land.at(x, 7).name();
    // Examples of the order: login to region 1 gives 101 while the guest has no role there, and 0
    // once the name of six characters is accepted. Seven characters give 15001. The other guest
    // gets 204 for the same name in region 1 but may have it in region 2. "Élan" and "éLAN" count
    // as one name. The & in the password must survive the query: if it were cut to "1", the login
    // with "1" would succeed instead of giving 11.
    const struct {
        std::string path;
        host::Query query;
        int code;
    } cases[] = {
        {"index.game", {{"openid", guest}}, 0},
        {"index.game", {{"openid", "nobody"}}, 11},
        {"index.game", {}, 11},
        {"login.game", {{"openid", "nobody"}, {"region", "1"}}, 11},
        {"login.game", {{"openid", guest}, {"region", "8"}}, 103},
        {"login.game", {{"openid", guest}, {"region", "1"}}, 101},
        {"login.game", {{"openid", guest}, {"region", "1"}, {"roleName", "Ann Bell"}}, 15001},
        {"login.game", {{"openid", guest}, {"region", "1"}, {"roleName", "一二三四五六七"}}, 15001},
        {"login.game", {{"openid", guest}, {"region", "1"}, {"roleName", "一二三四五六"}}, 0},
        {"login.game", {{"openid", guest}, {"region", "1"}}, 0},
        {"login.game", {{"openid", other}, {"region", "1"}, {"roleName", "一二三四五六"}}, 204},
        {"login.game", {{"openid", other}, {"region", "2"}, {"roleName", "一二三四五六"}}, 0},
        {"login.game", {{"openid", other}, {"region", "3"}, {"roleName", "\xff"}}, 15001},
        {"login.game", {{"openid", other}, {"region", "3"}, {"roleName", neighbour}}, 204},
        {"login.game", {{"openid", guest}, {"region", "4"}, {"roleName", "Élan"}}, 0},
        {"login.game", {{"openid", other}, {"region", "4"}, {"roleName", "éLAN"}}, 204},
        {"bind.game", {{"openid", guest}, {"act", "\xff"}, {"pwd", "1"}}, 11},
        {"bind.game", {{"openid", guest}, {"act", "ann"}, {"pwd", "1&2"}}, 0},
        {"bind.game", {{"openid", guest}, {"act", "ann"}, {"pwd", "1&2"}}, 0},  // the first answer was lost
        {"bind.game", {{"openid", guest}, {"act", "bell"}, {"pwd", "1"}}, 15},
        {"bind.game", {{"openid", other}, {"act", "ann"}, {"pwd", "1"}}, 14},
        {"index.game", {{"act", "ann"}, {"pwd", "1"}}, 11},
        {"index.game", {{"act", "ann"}, {"pwd", "1&2"}}, 0},
    };
    for (const auto& [path, query, code] : cases)
        EXPECT_EQ(client.ask(path, query)["ret"], code) << path << " " << testing::PrintToString(query);

    // A device that never heard the first answer is still the same guest.
    EXPECT_EQ(client.ask("index.game", {{"mac", "1"}})["openid"], guest);
    // The password must not be readable in the saved file.
    EXPECT_THAT(*host::readFile("server/accounts.json"), Not(HasSubstr("1&2")));
}

TEST_F(ServerTest, OneWrongAccountCostsOnlyItself) {
    // Gives an empty string when the answer isn't an object, so that a failed request can be
    // compared like an openid.
    const auto openidOf = [&](const char* device) {
        const auto answer = client.ask("index.game", {{"mac", device}});
        return answer.is_object() ? std::string(answer["openid"]) : "";
    };
    // The byte 0xff can't occur in UTF-8. It comes in as a name from a store, and the restart
    // below shows that the accounts still load with it.
    client.ask("index.game", {{"platform", "KY"}, {"tokenkey", storeToken("KY", "\xff")}});
    const std::string first = openidOf("1"), second = openidOf("2");
    const std::string file = "server/accounts.json";
    const auto restart = [&] {
        server.stop();
        server.start();
    };
    restart();
    EXPECT_EQ(openidOf("1"), first) << "an invalid name in the file keeps nobody out";

    host::LogCapture log;
    auto accounts = nlohmann::json::parse(*host::readFile(file));
    // Spoils one field of the first account and leaves the second as it was. The file is changed
    // while the server runs, so it takes a restart to be read.
    accounts["identities"][first]["latest"] = "?";
    ASSERT_TRUE(host::writeFile(file, accounts.dump()));
    restart();
    // The second restart reads what the first one has left, so the damage must not spread to other
    // accounts at a later start either.
    restart();
    EXPECT_EQ(openidOf("2"), second);
    const std::string again = openidOf("1");
    // The damaged account is given up, and its device gets a new one under another openid.
    EXPECT_THAT(again, AllOf(Not(""), Not(first)));

    const std::string place = folders.writable + "/" + file;
    std::filesystem::remove(place);
    // A folder with something in it now has the name of the file, so the accounts can't be written
    // there.
    std::filesystem::create_directories(place + "/in the way");
    EXPECT_EQ(openidOf("3"), "") << "an account that can't be saved isn't given out";
    // A known device needs no new account, so it gets its answer even while saving fails.
    EXPECT_EQ(openidOf("1"), again);
    std::filesystem::remove_all(place);
    EXPECT_NE(openidOf("3"), "");
}

TEST_F(ServerTest, TellsTheWholeStateInTheOrderThatClientsRelyOn) {
    client.enter("Ann");
    EXPECT_TRUE(client.next<pb::SseAuthState>().pass());
    client.send(pb::SceInit());
    // Waiting for SseInit makes sure that everything before it is in heard as well.
    client.next<pb::SseInit>();
    // SseResource lets the player in, so everything else must come before it.
    ASSERT_GT(client.heard.size(), 20);
    // The size was checked before, since begin() + 3 and end() - 2 would otherwise point outside
    // of a short list.
    EXPECT_THAT(std::vector(client.heard.begin(), client.heard.begin() + 3),
                ElementsAre("SseAuthState", "SseUserData", "SseVip"));
    EXPECT_THAT(std::vector(client.heard.end() - 2, client.heard.end()),
                ElementsAre("SseResource", "SseInit"));
    EXPECT_EQ(client.next<pb::SseUserData>().name(), "Ann");
    EXPECT_EQ(client.next<pb::SseVip>().level(), 1);
    EXPECT_EQ(client.next<pb::SseCity>().construction_size(), 10);
}

// Follows one building from order to completion. The answer comes first, then the city with the
// new action, then what was paid. When the time has passed, the action is deleted and the
// construction has level 1.
TEST_F(ServerTest, AnswersFirstAndThenTellsWhatHasChanged) {
    client.enterGame("Ann");
    client.heard.clear();

    client.send(upgrade(pb::SseCity::Barrack1));
    EXPECT_EQ(client.next<pb::SseCityUpgrade>().id(), pb::SseCity::Barrack1);
    const auto started = client.next<pb::SseCityUpdate>();
    EXPECT_EQ(started.actionupdate_size(), 1);
    EXPECT_EQ(started.constructionupdate_size(), 0);
    EXPECT_EQ(started.buildnum(), 2);
    client.next<pb::SseResource>();
    server->pass(3);
    const auto done = client.next<pb::SseCityUpdate>();
    EXPECT_THAT(done.actiondelete(), ElementsAre(pb::SseCity::Barrack1));
    EXPECT_EQ(done.constructionupdate(0).level(), 1);
    client.next<pb::SseCityActionFinish>();
    // No other message may come in between, which is why heard was cleared after the login.
    EXPECT_THAT(client.heard, ElementsAre("SseCityUpgrade", "SseCityUpdate", "SseResource", "SseUserData",
                                          "SseCityUpdate", "SseCityActionFinish"));

    // Makes a change that is too large to be expected in one message.
    server->change("Ann", [](Player& player) {
        for (int i = 1; i <= 20'000; ++i) {
            player.mutable_prop()->add_prop()->set_index(i);
            player.mutable_prop()->mutable_prop(i - 1)->set_num(1'000);
        }
    });
    // Adds up the entries of as many updates as it takes. If some were missing, next() would wait
    // for an update that doesn't come.
    int told = 0;
    while (told < 20'000) told += client.next<pb::SsePropUpdate>().prop_size();
    EXPECT_EQ(told, 20'000);
}

// A public line reaches both clients, a private one its receiver. After a restart both get the two
// lines again, oldest first, and new lines go on with higher numbers.
TEST_F(ServerTest, WhatIsSaidReachesThoseWhoAreHereAndThoseWhoComeLater) {
    client.enterGame("Ann");
    Client bell{server.address()};
    bell.enterGame("Bell");
    pb::SceChatWorld hello;
    hello.set_chatid(7);
    hello.set_text("Hello");
    client.heard.clear();
    client.send(hello);
    EXPECT_EQ(client.next<pb::SseChatWorld>().chatid(), 7);
    EXPECT_EQ(bell.next<pb::SseChat>().name(), "Ann");
    const auto number = client.next<pb::SseChat>().uniqid();
    // The speaker gets the answer to the request and then the line itself, like other listeners.
    EXPECT_THAT(client.heard, ElementsAre("SseChatWorld", "SseChat"));
    pb::SceChatPrivate secret;
    secret.set_uid(server->player("Bell").uid());
    secret.set_text("Psst");
    client.send(secret);
    EXPECT_EQ(bell.next<pb::SseChat>().text(), "Psst");

    server.stop();
    // Both must have noticed the end before they connect again.
    EXPECT_TRUE(host::waitUntil([&] { return client.ended && bell.ended; }));
    server.start();
    for (Client* who : {&client, &bell}) {
        who->connect();
        who->next<pb::SseAuthState>();
        who->send(pb::SceInit());
        const auto latest = who->next<pb::SseChatSync>();
        ASSERT_EQ(latest.chatmsg_size(), 2) << "the secret is known to both";
        EXPECT_EQ(latest.chatmsg(0).uniqid(), number);
    }
    client.send(hello);
    // The public line had the number, and the private one came after it. A line said after the
    // restart must be above both, or clients would take it for an old one.
    EXPECT_GT(client.next<pb::SseChat>().uniqid(), number + 1);
}

TEST_F(ServerTest, ANewcomerFindsOthersTalking) {
    // This server has two lines to show before anybody has said a word on it.
    LocalServer other("", true);
    Client newcomer{other.address()};
    newcomer.enterGame("Ann");
    EXPECT_EQ(newcomer.next<pb::SseChatSync>().chatmsg_size(), 2);
}

// Bell gets into the alliance by a change to Ann's state, and must be told although she did
// nothing herself. The rest follows a request for help from Ann to Bell and back.
TEST_F(ServerTest, TellsAlliesOfEachOther) {
    Client bell(server.address());
    client.enterGame("Ann");
    bell.enterGame("Bell");
    const std::string uid = server->player("Bell").uid();
    server->change("Ann", [&](Player& ann) {
        found(ann, "Oak");
        letIn(changeAllianceOf(ann), uid);
    });
    // The first SseUnion is from the login, when Bell was in no alliance. The second is due to the
    // change.
    EXPECT_EQ(bell.next<pb::SseUnion>().selfunion().name(), "");
    EXPECT_EQ(bell.next<pb::SseUnion>().selfunion().name(), "Oak");
    client.send(upgrade(pb::SseCity::Barrack1));
    client.next<pb::SseCityUpgrade>();
    client.heard.clear();
    pb::SceUnionHelpRequest request;
    request.set_type(pb::SceUnionHelpRequest::City);
    request.set_id(pb::SseCity::Barrack1);
    client.send(request);
    EXPECT_EQ(client.next<pb::SseUnionHelpRequest>().id(), pb::SseCity::Barrack1);
    const auto wanted = bell.next<pb::SseUnionHelpListUpdate>().help();
    EXPECT_EQ(wanted.name(), "Ann");

    bell.next<pb::SseUnionHelpList>();  // of the login
    pb::SceUnionHelp help;
    // The entry repeats uid, type, id and level from the request that Bell was told of, which is
    // how the server finds what she helps with.
    help.add_unionhelp()->set_uid(wanted.uid());
    help.mutable_unionhelp(0)->set_type(wanted.type());
    help.mutable_unionhelp(0)->set_id(wanted.actionid());
    help.mutable_unionhelp(0)->set_level(wanted.level());
    bell.send(help);
    EXPECT_EQ(bell.next<pb::SseUnionHelp>().unionhelp(0).result(), 0);
    // Having helped, Bell no longer finds the request in her list.
    EXPECT_EQ(bell.next<pb::SseUnionHelpList>().help_size(), 0);
    EXPECT_EQ(client.next<pb::SseUnionHelpResultNotice>().supplier(), "Bell");
}

TEST_F(ServerTest, KnowsEverybodyAgainAfterARestart) {
    client.enterGame("Ann");
    client.send(upgrade(pb::SseCity::Barrack1));
    client.next<pb::SseResource>();
    // The first SseResource is from the login and the second follows the upgrade, so the order has
    // taken effect before the server stops.
    client.next<pb::SseResource>();
    server.stop();
    EXPECT_TRUE(host::waitUntil([&] { return client.ended; }));
    // The login text is "a", uid, secret and version with commas between. Skipping the two
    // characters of "a," leaves the uid, which has 17.
    const std::string file = "server/players/" + client.authentication.substr(2, 17) + ".txt";
    const std::string byHand = "soilder { hurt { index: 10001 num: 20 } }\n";
    // The file is text, and what is appended by hand while the server is stopped must be there
    // after the start.
    ASSERT_TRUE(host::writeFile(file, *host::readFile(file) + byHand));
    server.start();
    client.connect();
    // This one is still from the first login. The next is the answer to the new connection.
    client.next<pb::SseAuthState>();
    EXPECT_TRUE(client.next<pb::SseAuthState>().pass());
    EXPECT_EQ(server->player("Ann").city().action_size(), 1);
    EXPECT_EQ(server->player("Ann").soilder().hurt(0).num(), 20);

    Client second{server.address()};
    second.enter("Ann");
    second.next<pb::SseAuthState>();
    // A login by a second device ends the connection of the first.
    EXPECT_TRUE(host::waitUntil([&] { return client.ended; }));
    client.connect();  // with the secret of the earlier login
    const auto refused = client.next<pb::SseAuthState>();
    EXPECT_FALSE(refused.pass());
    EXPECT_EQ(refused.type(), 1);
}

// The server is restarted while the attack is on its way. The march must still arrive at the same
// time, and both sides must get the same report.
TEST_F(ServerTest, TwoLordsFightAndReadTheSameAlsoWhenTheServerFellOnTheWay) {
    Client bell{server.address()};
    for (const auto& [who, name] : {std::pair(&client, "Ann"), {&bell, "Bell"}}) {
        who->enterGame(name);
        server->change(name, [](Player& player) {
            player.mutable_user()->set_level(10);
            add(player.mutable_soilder()->mutable_idle(), 10001, 40);
        });
    }
    // These are copies, taken before the attack. They supply the target's place and the general to
    // send.
    const Player ann = server->player("Ann"), target = server->player("Bell");
    pb::SceMarchAttackCity attack;
    attack.set_uid(target.uid());
    attack.set_x(target.march().x());
    attack.set_y(target.march().y());
    attack.set_general(ann.general().general(0).id());
    auto& slot = *attack.add_soilder();
    slot.set_index(10001);
    slot.set_num(40);
    // Takes the messages of the login, so that the next ones of these types are about the attack.
    client.next<pb::SseMarch>();
    bell.next<pb::SseMarchIncome>();
    client.send(attack);
    EXPECT_EQ(client.next<pb::SseMarchAttackCity>().result(), 0);
    const auto march = client.next<pb::SseMarchUpdate>().update(0);
    EXPECT_EQ(bell.next<pb::SseMarchIncome>().marchincome(0).name(), "Ann");

    server.stop();
    server.start();
    client.enterGame("Ann");
    bell.enterGame("Bell");
    EXPECT_EQ(bell.next<pb::SseMarchIncome>().marchincome(0).reach(), march.reach());
    // Passes the whole time of the march at once, from its start to its arrival.
    server->pass(march.reach() - march.start());
    const auto told = client.next<pb::SseMailUpdate>().mail(0), read = bell.next<pb::SseMailUpdate>().mail(0);
    EXPECT_EQ(told.battlereport().battle().resource_size(), 5);
    // Compares the reports byte by byte, so one differing field is enough to fail.
    EXPECT_EQ(told.battlereport().SerializeAsString(), read.battlereport().SerializeAsString());
    // Once the battle is over, nothing is marching towards Bell any more.
    EXPECT_EQ(bell.next<pb::SseMarchIncome>().marchincome_size(), 0);
}

TEST_F(ServerTest, BringsLettersAtOnceAndManyOnRequest) {
    Client other{server.address()};
    client.enterGame("Ann");
    other.enterGame("Bell");
    pb::SceMailSend letter;
    letter.set_reciever(other.authentication.substr(2, 17));
    letter.set_title("Peace?");
    letter.set_text("Or war?");
    client.send(letter);
    EXPECT_EQ(client.next<pb::SseMailSend>().result(), 0);
    const auto news = other.next<pb::SseMailUpdate>();
    ASSERT_EQ(news.mail_size(), 1);
    EXPECT_EQ(news.mail(0).text().sendername(), "Ann");

    // 50 letters of 5,000 characters make 250,000 in all, so the answer may come in several
    // messages.
    constexpr int many = 50;
    server->change("Bell", [](Player& bell) {
        for (int i = 0; i < many; ++i)
            write(bell, pb::PB_Mail::Text).mutable_text()->set_text(std::string(5000, 'x'));
    });
    pb::SceLoadMail request;
    // Asks for the letters after the first one. They must come in ascending order without a gap:
    // if that letter has id 1, ids 2 to 51 are due.
    request.set_maxid(news.mail(0).id());
    other.send(request);
    std::vector<int> ids;
    while (ids.size() < many) {
        const auto some = other.next<pb::SseMail>();
        ASSERT_GT(some.mail_size(), 0);
        for (const auto& mail : some.mail()) ids.push_back(mail.id());
    }
    EXPECT_EQ(ids.front(), news.mail(0).id() + 1);
    EXPECT_EQ(ids.back(), news.mail(0).id() + many);
    EXPECT_TRUE(std::ranges::is_sorted(ids));

    server->change("Bell",
                   [](Player& bell) { writeText(bell, pb::PB_Mail::SystemReward, "KV_LETTER_GIFT"); });
    // Rewards have a message of their own that lists several, and the new one is at its end.
    EXPECT_EQ(other.next<pb::SseRewardMail>().mail().rbegin()->systemtext().text().dickey(),
              "KV_LETTER_GIFT");
}

TEST_F(ServerTest, WhoNeverReadsIsHungUpOn) {
    client.enter("Ann");
    client.next<pb::SseAuthState>();
    server->change("Ann", [](Player& player) {
        // Each answer about marches now carries more than 60,000 bytes, so a few requests are
        // enough to fill whatever lies between server and client.
        player.mutable_march()->add_march()->set_targetname(std::string(60'000, 'x'));
    });
    pb::SceRequestSync tellMuch;
    tellMuch.set_type(pb::SceRequestSync::March);
    DeafClient busy{server.port()}, replaced{server.port()};
    busy.sendText(client.authentication);
    // Every try sends one more request, until the server has ended the connection and sending
    // fails.
    EXPECT_TRUE(host::waitUntil([&] { return !busy.send(tellMuch); }));

    replaced.sendText(client.authentication);
    // Leaves up to 130 large answers unread, close to 8 MB, and then the same player logs in
    // elsewhere.
    for (int i = 0; i < 130; ++i) replaced.send(tellMuch);
    client.enter("Ann");
    client.next<pb::SseAuthState>();
    // Orders sent by the replaced client must have no effect, even if they arrive before the
    // connection is gone. So Ann's city must have no action afterwards.
    EXPECT_TRUE(host::waitUntil([&] { return !replaced.send(upgrade(pb::SseCity::Barrack1)); }));
    EXPECT_EQ(server->player("Ann").city().action_size(), 0);
}

TEST_F(ServerTest, Misbehaves) {
    client.enterGame("Ann");
    // Resets all mischief before setting one kind, so that the cases don't add up, and clears what
    // was recorded before the request goes out.
    const auto heartBeat = [&](const std::function<void(Mischief&)>& how) {
        server->misbehave([&](Mischief& mischief) { how(mischief = {}); });
        client.frames.clear();
        client.heard.clear();
        client.send(pb::SceHeartBeat());
    };
    heartBeat([](Mischief& mischief) { mischief.split = 3; });
    client.next<pb::SseHeartBeat>();
    EXPECT_EQ(client.frames.size(), 2u);
    heartBeat([](Mischief& mischief) { mischief.noise = true; });
    client.next<pb::SseHeartBeat>();
    EXPECT_THAT(client.heard, ElementsAre("?", "SseHeartBeat"));
    heartBeat([](Mischief& mischief) { mischief.delay = 50; });
    const auto start = std::chrono::steady_clock::now();
    client.next<pb::SseHeartBeat>();
    // The clock is started after the request was sent, when part of the delay may already be over.
    // So 40 of the 50 milliseconds are enough.
    EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(40));

    heartBeat([](Mischief& mischief) { mischief.refuse = 205; });
    // Heartbeats are answered in spite of refuse, so it takes another request to see the refusal.
    // HTTP answers carry the same number.
    client.send(upgrade(pb::SseCity::Barrack1));
    EXPECT_EQ(client.next<pb::SseCityUpgrade>().result(), 205);
    EXPECT_EQ(client.ask("index.game", {{"mac", "1"}})["ret"], 205);
    heartBeat([](Mischief& mischief) { mischief.mute = true; });
    // Replaces the whole Mischief, which also ends mute.
    server->misbehave([](Mischief& mischief) { mischief = {.cut = true}; });
    client.send(upgrade(pb::SseCity::Barrack1));
    EXPECT_TRUE(host::waitUntil([&] { return client.ended; }));
    EXPECT_THAT(client.heard, Not(Contains("SseCityUpgrade")));
}

// The request is still answered, so that a client doesn't wait in vain, and the log names it.
TEST_F(ServerTest, RefusesWhatItHasNoRuleFor) {
    client.enter("Ann");
    host::LogCapture log;
    client.send(pb::SceWallSpeed());
    EXPECT_EQ(client.next<pb::SseWallSpeed>().result(), static_cast<int>(Refusal::Unknown));
    EXPECT_THAT(log.lines, Contains(HasSubstr("SceWallSpeed")));
}

TEST_F(ServerTest, OffersPacksUnderASignature) {
    for (const char* pack : {"packs/1.0.0.9/old.zip", "packs/1.0.0.10/res.zip", "secret.zip"})
        ASSERT_TRUE(host::writeFile(pack, "a pack"));
    const LocalServer updates(folders.writable + "/packs");
    const Client updated(updates.address());

    const std::string file = updated.fetch("version.txt"), mark = "signature:";
    // If the mark is missing, rfind() gives npos. Limited to the size of the file, that leaves an
    // empty signature instead of an exception from substr().
    const std::size_t end = std::min(file.rfind(mark), file.size());
    EXPECT_THAT(file, testing::StartsWith("verlua:1.0.0.10\nvercpp:1.0.0.0\nres:" + host::md5("a pack") +
                                          ":6:res.zip\nsignature:"));
    std::string signature;
    // Two hexadecimal digits make one byte: "4f" becomes 79.
    for (std::size_t at = end + mark.size(); at + 2 <= file.size(); at += 2)
        signature += static_cast<char>(std::stoi(file.substr(at, 2), nullptr, 16));
    EXPECT_TRUE(host::isSigned(file.substr(0, end), signature, *host::readFile("update-key.pem")));

    EXPECT_EQ(updated.fetch("1.0.0.10/res.zip"), "a pack");
    // %2e%2e stands for "..", which would lead out of the packs to secret.zip.
    EXPECT_EQ(updated.fetch("%2e%2e/secret.zip"), "");
    EXPECT_EQ(updated.ask("region_list.txt", {})["root"][0]["list"].size(), 7u);
}

TEST_F(ServerTest, TellsOfWhatIsPaid) {
    client.enterGame("Ann");
    client.heard.clear();
    pb::SceClientUserPayCheck check;
    check.set_payid(10002);
    client.send(check);
    EXPECT_EQ(client.next<pb::SseClientUserPayCheck>().payid(), 10002);
    EXPECT_EQ(client.next<pb::SseVip>().totalbuy(), 0);
    // The SseVip before this is from the login. This one shows the purchase.
    EXPECT_EQ(client.next<pb::SseVip>().totalbuy(), 150);
}

TEST_F(ServerTest, GivesNothingThatItCannotKeep) {
    client.enter("Ann");
    client.next<pb::SseAuthState>();
    const std::string uid = client.authentication.substr(2, 17);
    std::filesystem::remove_all(folders.writable + "/server/players");
    // A file in place of the folder makes it impossible to save players.
    ASSERT_TRUE(host::writeFile("server/players", "no folder"));
    const auto report = reportOf("DK", {.order = "1", .package = "10002", .uid = uid});
    EXPECT_EQ(client.ask("DK/payCallback.game", report)["msg"], "ERROR_SAVE");
    pb::SceClientUserPayCheck check;
    check.set_payid(10002);
    client.send(check);
    EXPECT_EQ(client.next<pb::SseClientUserPayCheck>().result(), static_cast<int>(Refusal::Unsaved));
    // Neither the store's report nor the client's own purchase may have changed the gems.
    EXPECT_EQ(server->player("Ann").user().gem(), 50);
    std::filesystem::remove(folders.writable + "/server/players");
    // The failed attempt must not count as done, or this repeated order would bring nothing.
    EXPECT_EQ(client.ask("DK/payCallback.game", report)["msg"], "SUCCESS") << "when it is reported again";
}

}  // namespace
}  // namespace korvalt::server
