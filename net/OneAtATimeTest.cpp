#include "net/OneAtATime.h"

#include "net/Answers.h"
#include "net/Transport.h"
#include "net/testing/NetTest.h"
#include "protocol/city.pb.h"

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
    // What happens, one step after the other, and whether it is free then: S sends an order (s one that
    // changes nothing here), g grants it, r refuses it, c changes the state, x cuts the connection, n begins
    // another, a digit lets as many seconds pass.
    const struct {
        const char *steps, *free;
    } cases[] = {
        {"Sr", "01"},     {"Sgc", "001"}, {"Scgc", "0001"},  // an unrelated change doesn't free it
        {"Sg13", "0001"},                                    // granted, and nothing to change
        {"Sx", "01"},     {"Sn", "01"},   {"S98", "001"},    // never answered
        {"SSrS", "0010"}, {"sg", "01"},
    };
    for (const auto& [steps, free] : cases) {
        std::string seen;
        connect();
        for (const char* step = steps; *step; ++step) {
            if (*step == 'S') orders.send(pb::SceCityUpgrade());
            if (*step == 's') orders.send(pb::SceCityUpgrade(), 0, false);
            if (*step == 'g') answer(0);
            if (*step == 'r') answer(204);
            if (*step == 'c') state.emit(1);
            if (*step == 'x') Transport->Dispose();
            if (*step == 'n') connect();
            if (*step >= '1' && *step <= '9') pilot.wait(*step - '0' + 0.1f);
            seen += orders.free() ? '1' : '0';
        }
        EXPECT_EQ(seen, free) << steps;
    }
}

TEST_F(OneAtATimeTest, EachKeyHasItsOwnTurnAndWhoWaitsIsTold) {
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
    EXPECT_TRUE(orders.free(1)) << "nothing has left";
}

TEST(AnswersTest, AreKnownByTheirNames) {
    EXPECT_TRUE(answers(ID_SseCityBuild, ID_SceCityBuild));
    EXPECT_FALSE(answers(ID_SseCityBuild, ID_SceCityUpgrade));
    EXPECT_TRUE(answers(ID_SseRankPower, ID_SceRankLoad));
    EXPECT_FALSE(answers(ID_SseCityUpdate, ID_SceCityUpgrade));
}

}  // namespace
}  // namespace korvalt
