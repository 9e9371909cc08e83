#include "game/general/AlehouseWindow.h"

#include "game/general/ExchangePanel.h"
#include "game/general/ObtainGeneralPanel.h"
#include "game/testing/LordTest.h"
#include "protocol/general.pb.h"

namespace korvalt {
namespace {

class AlehouseWindowTest : public LordTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    AlehouseWindowTest() : LordTest(GetParam()) {}

    void picture(const std::string& what) {
        pilot.wait(0.5f);
        pilot.picture("tavern_" + what + "_" + std::to_string(GetParam().width));
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, AlehouseWindowTest, allScreens(), screenName);

TEST_P(AlehouseWindowTest, Shows) {
    open<AlehouseWindow>({.tab = 3});
    picture("explanation");
    open<AlehouseWindow>({.tab = 1});
    picture("recruit");
    pilot.tap("btnExchange");
    picture("exchange");
}

TEST_P(AlehouseWindowTest, Reveals) {
    open<AlehouseWindow>({.tab = 1});
    pilot.wait(0.5f);
    pb::SseGeneralRecruit answer;
    answer.set_result(0);
    answer.set_tagid(0);
    answer.set_typeid_(20001);
    answer.set_nameid(20001);
    answer.set_slevel(3);
    answer.set_scombine(1);
    server.send(answer);
    picture("back");
    pilot.wait(0.2f);
    picture("star");
    answer.set_typeid_(30001);
    answer.set_nameid(30001);
    answer.set_slevel(0);
    server.send(answer);
    pilot.wait(1.5f);
    picture("plain");
}

}  // namespace
}  // namespace korvalt
