#include "game/equipment/EquipWindow.h"

#include "game/equipment/EquipInfoWindow.h"
#include "game/testing/LordTest.h"
#include "protocol/general.pb.h"

namespace korvalt {
namespace {

class EquipWindowTest : public LordTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    EquipWindowTest() : LordTest(GetParam()) {
        // So that the pictures show both languages.
        if (GetParam().width == 720) LanguageManager->changeLang("zh-CN");
    }

    void picture(const std::string& what) {
        pilot.wait(0.5f);
        pilot.picture("equipment_" + what + "_" + std::to_string(GetParam().width));
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, EquipWindowTest, allScreens(), screenName);

TEST_P(EquipWindowTest, Pictures) {
    open<EquipWindow>(WindowTarget());
    picture("bag");
    pilot.tap("ScrollView/equip_item");
    picture("info");
    pilot.tap("enhance2_btn");
    picture("target");
    pilot.tap("select_btn");
    picture("fed");
    DialogManager->closeAllAndKillQueue(true);
    open<EquipWindow>({.tab = 2});
    picture("enhance");
    DialogManager->closeAllAndKillQueue(true);
    open<EquipWindow>({.tab = 3});
    picture("about");
    DialogManager->closeAllAndKillQueue(true);
    open<EquipWindow>({.general = lord.general().general(0).id(), .place = 1});
    picture("choice");
    pilot.tap("ScrollView/equip_item");
    picture("put");
}

}  // namespace
}  // namespace korvalt
