#include "net/OneAtATime.h"

#include "net/Answers.h"
#include "net/Events.h"
#include "net/Question.h"
#include "net/Transport.h"
#include "net/testing/NetTest.h"
#include "protocol/MessageIds.h"
#include "protocol/city.pb.h"
#include "protocol/session.pb.h"
#include "protocol/union.pb.h"

namespace korvalt {
namespace {

struct OneAtATimeTest : NetTest {
    OneAtATimeTest() { connect(); }

    void connect() {
        Transport->Connect("127.0.0.1", "8081", "a");
        server.open();
    }
    void answer(int result) {
        pb::SseCityUpgrade answer;
        answer.set_result(result);
        server.send(answer);
    }

    Signal<int> state;
    OneAtATime orders{state};
};

TEST_F(OneAtATimeTest, IsFreeAgainWithTheAnswerAndWhatItChanges) {
    // The steps of a case, and whether another order could be sent after each. S sends an order, s one whose
    // function says what it changes, g grants it, r refuses it, c changes the state, x cuts the connection, n
    // begins another, a digit lets as many seconds pass, b asks something else, h answers that.
    const struct {
        const char *steps, *free;
    } cases[] = {
        {"Sr", "01"},
        {"Sgc", "001"},
        {"Scg1", "0001"},  // the state may come first
        {"Sg13", "0001"},  // granted, and nothing to change
        {"Sx", "01"},
        {"Sn", "01"},
        {"SSrS", "0010"},
        {"sg", "01"},
        // Never answered: lost once the server answers something later, but not while the line stands still.
        {"S98h", "0001"},
        {"bS98hh", "100001"},
        {"S998gc", "000001"},
    };
    for (const auto& [steps, free] : cases) {
        std::string seen;
        connect();
        for (const char* step = steps; *step; ++step) {
            if (*step == 'S') orders.send(pb::SceCityUpgrade());
            if (*step == 's') orders.send(pb::SceCityUpgrade(), 0, [] {});
            if (*step == 'g') answer(0);
            if (*step == 'r') answer(204);
            if (*step == 'c') state.emit(1);
            if (*step == 'b') Transport->ask(pb::SceHeartBeat(), {}).keepForever();
            if (*step == 'h') server.send(pb::SseHeartBeat());
            if (*step == 'x') Transport->Dispose();
            if (*step == 'n') connect();
            if (*step >= '1' && *step <= '9') pilot.wait(*step - '0' + 0.1f);
            seen += orders.free() ? '1' : '0';
        }
        EXPECT_EQ(seen, free) << steps;
    }
}

TEST_F(OneAtATimeTest, EachKeyIsFreeByItselfAndChangesAreTold) {
    int told = 0;
    const auto turns = orders.changed.subscribe([&] { ++told; });
    EXPECT_TRUE(orders.send(pb::SceCityUpgrade(), 1));
    EXPECT_TRUE(orders.send(pb::SceCityUpgrade(), 2));
    EXPECT_FALSE(orders.send(pb::SceCityUpgrade(), 1));
    answer(204);  // answers come in the order of the requests
    pilot.wait(0.1f);
    EXPECT_TRUE(orders.free(1));
    EXPECT_FALSE(orders.free(2));
    EXPECT_EQ(told, 3);

    Transport->Dispose();
    EXPECT_EQ(told, 4);
    EXPECT_FALSE(orders.send(pb::SceCityUpgrade(), 1));
    EXPECT_TRUE(orders.free(1)) << "nothing was sent";
}

TEST_F(OneAtATimeTest, AGrantedOrderCallsItsFunctionHoweverLate) {
    std::string granted;
    const auto upgrade = [&](int id) {
        pb::SceCityUpgrade request;
        request.set_id(id);
        return orders.send(request, id, [&granted, id] { granted += std::to_string(id); });
    };
    upgrade(1);
    upgrade(2);
    upgrade(3);
    pilot.wait(16);
    server.send(pb::SseHeartBeat());
    EXPECT_TRUE(orders.free(1));
    answer(0);
    answer(204);
    answer(0);
    EXPECT_EQ(granted, "13");

    upgrade(4);  // nobody will ever answer this one
    upgrade(5);
    pb::SseCityUpgrade later;
    later.set_id(5);
    server.send(later);
    EXPECT_EQ(granted, "135");
    pilot.wait(0.1f);
    EXPECT_TRUE(orders.rests());

    connect();
    upgrade(6);  // nor this one, since the server goes on with what was asked later
    Transport->ask(pb::SceHeartBeat(), {}).keepForever();
    server.send(pb::SseHeartBeat());
    upgrade(7);
    answer(0);
    EXPECT_EQ(granted, "1357");
    pilot.wait(0.1f);
    EXPECT_TRUE(orders.rests());
}

TEST_F(OneAtATimeTest, AQuestionIsAwaitedToldOrRefused) {
    Question question;
    const auto ask = [&] { question.ask(pb::SceUnionLoadMemberList()); };
    EXPECT_EQ(question.answer(), Answer::Awaited);
    ask();
    pilot.wait(16);
    EXPECT_EQ(question.answer(), Answer::Refused);
    ask();
    EXPECT_EQ(question.answer(), Answer::Awaited);
    server.send(pb::SseUnionMemberList());
    EXPECT_EQ(question.answer(), Answer::Told) << "an empty list is an answer too";
    ask();
    pilot.wait(16);
    EXPECT_EQ(question.answer(), Answer::Told) << "what was told once is still known";
    connect();
    EXPECT_EQ(question.answer(), Answer::Told) << "a break changes nothing";
    Config->dispather.send(forgotten);
    EXPECT_EQ(question.answer(), Answer::Awaited) << "another login";
    ask();
    connect();
    EXPECT_EQ(question.answer(), Answer::Refused) << "its answer was lost";
}

TEST(AnswersTest, AreKnownByTheirNames) {
    EXPECT_TRUE(answers(ID_SseCityBuild, ID_SceCityBuild));
    EXPECT_FALSE(answers(ID_SseCityBuild, ID_SceCityUpgrade));
    EXPECT_TRUE(answers(ID_SseRankPower, ID_SceRankLoad));
    EXPECT_FALSE(answers(ID_SseCityUpdate, ID_SceCityUpgrade));
}

TEST(AnswersTest, EveryOneHasASchema) {
    for (const MessageId request : messageIds) {
        const auto& type = *makeMessage(request)->GetDescriptor();
        if (!type.name().starts_with("Sce")) continue;
        const auto& named = type.options().GetRepeatedExtension(pb::answer);
        const bool isNone = !named.empty() && named[0] == "none";
        const auto found = answersTo(request);
        EXPECT_EQ(found.size(), isNone ? 0u : std::max(1, named.size())) << type.name();
        EXPECT_EQ(std::ranges::count(found, 0), 0) << type.name() << ": an answer has no number";
    }
}

}  // namespace
}  // namespace korvalt
