#include "game/main/MainScreen.h"

#include <google/protobuf/text_format.h>

#include "base/Language.h"
#include "game/main/Notices.h"
#include "game/testing/GameTest.h"
#include "net/Events.h"
#include "protocol/army.pb.h"
#include "protocol/chat.pb.h"
#include "protocol/city.pb.h"
#include "protocol/march.pb.h"
#include "protocol/player.pb.h"
#include "protocol/technology.pb.h"

namespace korvalt {
namespace {

class MainScreenTest : public GameTest {
protected:
    explicit MainScreenTest(engine::StageSettings settings = {}) : GameTest(settings) {
        Config->singleDispather.send(stateComing);
    }

    template <class Message>
    void tell(const std::string& text) {
        Message message;
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
        server.send(message);
    }
    // The castle and everything else at these levels, with that much under way.
    void tellCity(int castle, int others, const std::string& more = "buildNum: 2") {
        std::string city = more;
        for (int type = 1; type <= 9; ++type)
            city += " construction { id: " + std::to_string(type) + " type: " + std::to_string(type) +
                    " level: " + std::to_string(type == 1 ? castle : others) + " }";
        tell<pb::SseCity>(city);
    }
};

// Pictures of what players see, to look at: build/pictures/main_*.png.
class MainScreenLooks : public MainScreenTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    MainScreenLooks() : MainScreenTest(GetParam()) {}

    void picture(const std::string& name) {
        pilot.wait(1.2f);
        pilot.picture("main_" + name + "_" + std::to_string(GetParam().width));
    }
};

TEST_P(MainScreenLooks, OfANewPlayer) {
    tell<pb::SseUserData>("name: 'Ada' level: 1 gem: 50");
    tell<pb::SseEnergy>("energy: 20");
    tell<pb::SseResource>(
        "res { type: FOOD base: 5000 full: 10000 } res { type: WOOD base: 5000 full: 10000 }");
    tellCity(1, 0);
    picture("new");
}

TEST_P(MainScreenLooks, OfARichAndBusyPlayer) {
    tell<pb::SseUserData>("name: 'Wilhelmina of W' level: 87 gem: 1234567 power: 98765432");
    tell<pb::SseEnergy>("energy: 125");
    tell<pb::SseVip>("level: 12");
    tell<pb::SseMarch>("x: 288 y: 199");
    tell<pb::SseResource>(
        "res { type: FOOD base: 128777777 full: 900000000 } res { type: WOOD base: 6500000 full: 10000000 }"
        "res { type: STONE base: 9990000 full: 10000000 } res { type: IRON base: 185300 full: 10000000 }"
        "res { type: GOLD base: 76400 full: 10000000 }");
    tell<pb::SseTechnology>("action { type: 2 time: 2000000000 }");
    tell<pb::SseSoilder>("barrack1 { call { id: 1 time: 2000000000 } } upgrade { id: 1 time: 2000000000 }");
    tellCity(25, 24, "buildNum: 3 action { id: 6 time: 2000000000 } action { id: 7 time: 2000000000 }");
    Ui->showChat("Rowan", "The north gate needs two marches tonight.");
    Ui->showChat("Mirel", "谢谢大家的援助！");
    Ui->mailShowNum(128);
    picture("rich");

    tell<pb::SseSystemNotification>(
        "announce: 'Lord Aldous has slain the Iron Giant and wins the Crown of the North!'");
    pilot.wait(3);
    pilot.tap("Button_fanye");
    pilot.tap("Button_xiala");
    Ui->showChat("Rowan",
                 "The north gate needs two more marches tonight, and the bridge another three, or we lose "
                 "both of them before the sun rises. Who can help?");
    picture("notice");
    LanguageManager->changeLang("zh-CN");
    picture("chinese");
}

INSTANTIATE_TEST_SUITE_P(Screens, MainScreenLooks,
                         testing::Values(engine::StageSettings{.width = 640, .height = 960},
                                         engine::StageSettings{.width = 720, .height = 1600},
                                         engine::StageSettings{.width = 1536, .height = 2048}),
                         [](const auto& screen) { return "Wide" + std::to_string(screen.param.width); });

}  // namespace
}  // namespace korvalt
