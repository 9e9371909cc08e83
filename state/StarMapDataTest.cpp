#include "state/StarMapData.h"

#include "protocol/starmap.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using Choice = StarMapModel::Choice;
using Answer = pb::SseStarMapPointValueOpt;

class StarMapDataTest : public StateTest {
protected:
    // What the player may choose instead. This server always sends the value that was drawn last, whatever
    // the player has decided.
    double offered(double drawn) {
        StarMapData->askFor(star);
        pb::SseStarMapPointLoad values;
        values.set_pointid(star);
        values.set_activeval(14'000);
        values.set_resetval(static_cast<int>(drawn * 10'000));
        server.send(values);
        return StarMapData->values(star)->offered;
    }
    template <class Answer>
    void answer(int result) {
        Answer answer;
        answer.set_result(result);
        server.send(answer);
        stage.step();
    }

    static constexpr int star = 10003;
};

TEST_F(StarMapDataTest, AChoiceIsOfferedUntilTheServerHasGrantedIt) {
    const auto loseLine = [this] {
        server.close();
        modules.restoreOriginal();
        Transport->Connect("localhost", "1", "a");
        server.open();
    };
    for (const Choice choice : {Choice::Keep, Choice::Replace}) {
        EXPECT_EQ(offered(2.9), 2.9);
        StarMapData->choose(star, choice);
        loseLine();
        EXPECT_EQ(offered(2.9), 2.9) << "it was lost";

        StarMapData->choose(star, choice);
        answer<Answer>(0);
        EXPECT_EQ(offered(2.9), 0);
        modules.restoreOriginal();
        EXPECT_EQ(offered(2.9), 0) << "after another login";

        StarMapData->drawAgain(star);
        loseLine();
        EXPECT_EQ(offered(2.9), 2.9) << "perhaps it was drawn again";
    }

    // On another device he has decided already, so that the server refuses either choice.
    StarMapData->choose(star, Choice::Replace);
    answer<Answer>(200);
    EXPECT_EQ(offered(2.9), 2.9);
    StarMapData->choose(star, Choice::Keep);
    answer<Answer>(200);
    EXPECT_EQ(StarMapData->values(star)->offered, 0);
    EXPECT_EQ(offered(2.9), 0) << "else he could never draw again";
    // But perhaps the server could only not save, and still awaits his decision.
    StarMapData->drawAgain(star);
    answer<pb::SseStarMapPointOpt>(200);
    EXPECT_EQ(offered(2.9), 2.9);
}

}  // namespace
}  // namespace korvalt
