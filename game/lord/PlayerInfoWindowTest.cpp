/*
 * Walks through the lord's windows in one long test and takes a picture of each, first with a lord
 * in the middle of the game and then with one at the top. There are no checks besides the
 * pictures. The steps build on each other: a window has to be closed before the next tap can reach
 * what lies below.
 */
#include "game/lord/PlayerInfoWindow.h"

#include "game/lord/PropChangeName.h"
#include "game/testing/LordTest.h"
#include "host/Device.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

class PlayerInfoWindowTest : public LordTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    PlayerInfoWindowTest() : LordTest(GetParam()) {
        // The screen that is 720 wide shows the windows in Chinese.
        if (GetParam().width == 720) LanguageManager->changeLang("zh-CN");
    }

    void picture(const std::string& what) {
        pilot.wait(0.5f);
        // The width keeps the screens apart, as in "lord_profile_720".
        pilot.picture("lord_" + what + "_" + std::to_string(GetParam().width));
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, PlayerInfoWindowTest, allScreens(), screenName);

TEST_P(PlayerInfoWindowTest, Draft) {
    Config->setUid("148203975512036784");
    lord.mutable_user()->set_name("Annabella");
    lord.mutable_user()->set_exp(9120);
    lord.mutable_energy()->set_energy(12);
    tell();
    open<PlayerInfoWindow>();
    picture("profile");
    pilot.tap("juewei_icon");
    picture("title");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    pilot.tap("addEngery");
    picture("energy");
    pilot.tap("quxiao");
    pilot.wait(0.5f);
    pilot.tap("btnXiangqing");
    picture("explained");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    pilot.tap("ButtonShengwang");
    picture("gifts");
    DialogManager->closeAllAndKillQueue(true);
    open<PlayerInfoWindow>({.tab = PlayerInfoWindow::Skills});
    picture("skills");
    pilot.tap("d_wanjia_jineng/icon");
    picture("skill");
    DialogManager->closeAllAndKillQueue(true);
    open<PropChangeName>();
    picture("rename");
    pilot.tap("queding");
    picture("no_name");
    DialogManager->closeAllAndKillQueue(true);
    // One level more opens the PrestigeUpgradePanel without a tap.
    lord.mutable_user()->set_level(46);
    tell(lord.user());
    // Taken directly, because the half second in picture would miss these moments of the
    // animation, 0.6 s and 1.2 s after the news.
    pilot.wait(0.6f); pilot.picture("lord_risen1_" + std::to_string(GetParam().width));
    pilot.wait(0.6f); pilot.picture("lord_risen2_" + std::to_string(GetParam().width));
    pilot.wait(1);
    picture("risen3");
    DialogManager->closeAllAndKillQueue(true);
    lord.mutable_user()->set_level(100);
    lord.mutable_user()->set_title(20);
    lord.mutable_user()->set_honorlevel(30);
    lord.mutable_user()->set_lastaward(ServerTimeData->intDate());
    lord.mutable_energy()->set_energy(25);
    for (auto& skill : *lord.mutable_skill()->mutable_skill()) skill.set_level(100);
    tell();
    pilot.wait(1);
    // The leap to level 100 has opened the panel again, and it must not cover the profile.
    DialogManager->closeAllAndKillQueue(true);
    open<PlayerInfoWindow>();
    picture("top_profile");
    pilot.tap("juewei_icon");
    picture("top_title");
    DialogManager->closeAllAndKillQueue(true);
    open<PlayerInfoWindow>({.tab = PlayerInfoWindow::Skills});
    picture("top_skills");
    pilot.tap("d_wanjia_jineng/icon");
    picture("top_skill");
}

}  // namespace
}  // namespace korvalt
