#include "base/ItemId.h"
#include "game/lord/JiaJiangWindow.h"
#include "game/lord/NextStep.h"
#include "game/lord/PlayerInfoWindow.h"
#include "game/lord/PrestigeUpgradePanel.h"
#include "game/lord/PropChangeName.h"
#include "game/reward/TaskCompleteWindow.h"
#include "game/testing/LordTest.h"
#include "host/Device.h"
#include "net/PlatformUtils.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/player.pb.h"
#include "state/RoleSkillData.h"
#include "state/StorageData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr int refused = 200, nameTaken = 204;

class LordWindowsTest : public OnAllScreens<LordTest> {
protected:
    LordWindowsTest() : OnAllScreens("lord") {
        modules.make(PlatformUtils);
        Config->setUid("148203975512036784");
        user.set_name("Annabella");
        user.set_exp(9120);
        tell(user);
        haveEnergy(12);
    }

    void haveEnergy(int energy, int purchases = 0) {
        lord.mutable_energy()->set_energy(energy);
        lord.mutable_energy()->set_fillnum(purchases);
        tell(lord.energy());
    }
    template <class Answer>
    void answer(int result = 0) {
        Answer answer;
        answer.set_result(result);
        tell(answer);
        pilot.wait(0.1f);
    }
    PlayerInfoWindow& show(int tab) {
        auto& window = open<PlayerInfoWindow>({.tab = tab});
        pilot.wait(0.5f);
        return window;
    }
    void closeAll() {
        DialogManager->closeAll();
        pilot.wait(0.5f);
    }

    pb::SseUserData& user = *lord.mutable_user();
};

INSTANTIATE_TEST_SUITE_P(Screens, LordWindowsTest, allScreens(), screenName);

TEST_P(LordWindowsTest, TellWhoTheLordIs) {
    show(PlayerInfoWindow::Role);
    picture("profile");
    std::string copied;
    host::device().setClipboard = [&](const std::string& text) { copied = text; };
    pilot.tap("TextButton_id");
    EXPECT_EQ(copied, Config->uid());
    pilot.tap("btnXiangqing");
    picture("explanation");

    closeAll();
    user.set_level(100);
    user.set_title(20);
    user.set_honorlevel(30);
    user.set_lastaward(ServerTimeData->dateNow());
    tell(user);
    closeAll();
    haveEnergy(25);
    auto& window = show(PlayerInfoWindow::Role);
    picture("profile_top");
    EXPECT_FALSE(window.get("ButtonJuewei").enabled());
    EXPECT_FALSE(window.get("ButtonShengwang").enabled());
    EXPECT_FALSE(window.get("addEngery").visible());
    pilot.tap("juewei_icon");
    picture("title_top");
}

TEST_P(LordWindowsTest, RaiseTheTitleOnceForEachTap) {
    auto& rise = show(PlayerInfoWindow::Role).get("ButtonJuewei");
    pilot.tap(&rise);
    agree();
    EXPECT_EQ(asked("SceTitleUpgrade"), 1);
    EXPECT_FALSE(rise.enabled());
    answer<pb::SseTitleUpgrade>(refused);
    EXPECT_TRUE(rise.enabled());

    closeAll();
    user.set_level(29);  // the next title needs 30
    tell(user);
    pilot.tap(&show(PlayerInfoWindow::Role).get("ButtonJuewei"));  // it tells what is missing
    picture("title");
}

TEST_P(LordWindowsTest, SellEnergyForAsLongAsThereIsAPrice) {
    auto& buy = show(PlayerInfoWindow::Role).get("addEngery");
    pilot.tap(&buy);
    picture("energy");
    EXPECT_EQ(asked("SceEnergyFill"), 0);
    pilot.tap("queding");
    EXPECT_EQ(asked("SceEnergyFill"), 1);
    EXPECT_FALSE(buy.enabled());
    answer<pb::SseEnergyFill>();
    haveEnergy(13, 1);
    tell(user);
    EXPECT_TRUE(buy.enabled());

    haveEnergy(13, 7);  // all that VIP 5 may buy on one day
    pilot.wait(0.5f);
    pilot.tap(&buy);
    picture("energy_limit");
    EXPECT_EQ(asked("SceEnergyFill"), 1);
    haveEnergy(13, 99);
    EXPECT_FALSE(buy.visible());
}

TEST_P(LordWindowsTest, GiveOneGiftADay) {
    auto& window = show(PlayerInfoWindow::Role);
    const engine::Handle<Dialog> gifts(open<JiaJiangWindow>());
    picture("gifts");
    pilot.tap("btnReward");
    picture("gift");
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceAward"), 1);
    EXPECT_FALSE(gifts);
    EXPECT_FALSE(window.get("ButtonShengwang").enabled());
    answer<pb::SseAward>(refused);
    EXPECT_TRUE(window.get("ButtonShengwang").enabled());
}

TEST_P(LordWindowsTest, RaiseSkillsForMedals) {
    const int medals = StorageData->count(ItemId::SkillMedal);
    auto& skill = *lord.mutable_skill()->mutable_skill(0);
    skill.set_level(medals);
    lord.mutable_skill()->mutable_skill(1)->set_level(SkillModel::topLevel);
    tell(lord.skill());
    auto& window = show(PlayerInfoWindow::Skills);
    picture("skills");
    const auto& upgrade = window.get("d_wanjia_jineng/getBtn");
    EXPECT_FALSE(upgrade.enabled()) << "the next level costs one more medal";

    pb::SsePropUpdate won;
    won.add_prop()->set_index(ItemId::SkillMedal);
    won.mutable_prop(0)->set_num(medals + 1);
    tell(won);
    pilot.tap("d_wanjia_jineng/getBtn");
    EXPECT_EQ(asked("SceSkillUpgrade"), 1);
    EXPECT_FALSE(upgrade.enabled());
    answer<pb::SseSkillUpgrade>(refused);
    EXPECT_TRUE(upgrade.enabled());

    closeAll();
    show(PlayerInfoWindow::Skills);
    pilot.tap("d_wanjia_jineng/icon");
    picture("skill");
    closeAll();
    open<SkillDetail>(2);
    picture("skill_top");
    closeAll();
    show(PlayerInfoWindow::Skills);
    pilot.tap("Button_chongzhi");
    picture("reset");
    pilot.tap("queding");
    EXPECT_EQ(asked("SceSkillReset"), 1);
}

TEST_P(LordWindowsTest, SayUnderTheNameThatItIsTaken) {
    for (const auto& [what, name] : {std::pair("no_name", ""), std::pair("long_name", "七个汉字的名字"),
                                     std::pair("own_name", "Anna bella")}) {
        open<PropChangeName>();
        pilot.wait(0.5f);
        pilot.type("shuru", name);
        pilot.tap("queding");
        picture(what);
        closeAll();
    }
    EXPECT_EQ(asked("SceChangeName"), 0);

    auto* dialog = &open<PropChangeName>();
    pilot.wait(0.5f);
    pilot.type("shuru", "Bo");
    pilot.tap("queding");
    answer<pb::SseChangeName>(nameTaken);
    picture("name_taken");
    EXPECT_TRUE(dialog->get("tishi").visible());
    pilot.type("shuru", "by");
    EXPECT_FALSE(dialog->get("tishi").visible());
    pilot.tap("queding");
    EXPECT_EQ(asked("SceChangeName"), 2);

    // The player closes the window before the answer comes, and opens it again for another name. The old
    // answer must not close it.
    dialog->close();
    pilot.wait(0.5f);
    open<PropChangeName>();
    answer<pb::SseChangeName>();
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<PropChangeName>());
    EXPECT_EQ(UserData->name(), "Boby");

    pilot.type("shuru", "Cy");
    pilot.tap("queding");
    answer<pb::SseChangeName>();
    picture("renamed");
    EXPECT_FALSE(DialogManager->find<PropChangeName>());
}

TEST_P(LordWindowsTest, CelebrateOneNewLevelAtATime) {
    const auto rise = [this](int level) {
        user.set_level(level);
        tell(user);
        return engine::Handle<Dialog>(DialogManager->find<PrestigeUpgradePanel>());
    };
    rise(1);
    EXPECT_FALSE(rise(2));
    const auto third = rise(3);
    pilot.wait(0.8f);
    picture("risen_star");
    pilot.wait(1.2f);
    picture("risen_to_the_world");
    const auto fourth = rise(4);
    EXPECT_TRUE(fourth);
    pilot.wait(2);
    EXPECT_FALSE(third);
    picture("risen");
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    EXPECT_FALSE(fourth);

    EXPECT_TRUE(rise(5));
    TaskCompleteWindow::tellRewards({{RewardType::Gem, "", 3}});
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<PrestigeUpgradePanel>())
        << "the reward that brought the level is shown first";
    DialogManager->close<TaskCompleteWindow>();
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<PrestigeUpgradePanel>());
}

}  // namespace
}  // namespace korvalt
