#include "game/Announcer.h"

#include "engine/Label.h"
#include "game/testing/GameTest.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/technology.pb.h"

namespace korvalt {
namespace {

template <class Answer>
Answer answered(int result) {
    Answer answer;
    answer.set_result(result);
    return answer;
}

class AnnouncerTest : public GameTest {
protected:
    // The lines that the player reads when the server says this.
    std::string told(const google::protobuf::Message& message) {
        server.send(message);
        pilot.wait(0.1f);
        std::string told = pilot.sees(toast) ? pilot.get<engine::Label>(toast).text() : "";
        EXPECT_TRUE(pilot.until([&] { return !pilot.sees(toast); }));
        return told;
    }

    static constexpr const char* toast = "sec_goumaichenggong/message";
};

TEST_F(AnnouncerTest, TellsWhatHasComeToPass) {
    pb::SseCityUpdate farm;
    farm.add_constructionupdate()->set_id(101);
    farm.mutable_constructionupdate(0)->set_type(pb::SseCity::Farm);
    EXPECT_EQ(told(farm), "") << "it is only begun";
    farm.mutable_constructionupdate(0)->set_level(1);
    EXPECT_EQ(told(farm), "A new building stands: Farm");

    pb::SseTechnologyActionFinish research;
    research.set_id(1);
    EXPECT_EQ(told(research).find("Research finished: "), 0);
    pb::SseSoilderUpdate soldiers;
    soldiers.mutable_barrack2()->add_callcomplete(7);
    EXPECT_EQ(told(soldiers), "New soldiers are ready");

    EXPECT_EQ(told(answered<pb::SseSkillUpgrade>(0)), "The skill has risen by a level");
    EXPECT_EQ(told(answered<pb::SseSkillUpgrade>(5)), "");
}

}  // namespace
}  // namespace korvalt
