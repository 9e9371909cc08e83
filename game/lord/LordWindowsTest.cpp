/*
 * Plays the lord's windows against a pretended server. A test changes the messages in lord, hands
 * them to the game with tell, taps, and then compares pictures, their words and the number of
 * requests that were asked. The game learns nothing of a changed message until tell, and a request
 * stays open until answer is called, which is how the tests look at buttons in between.
 */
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

// Results that answer can send in place of its usual 0. The first only has to fail; the second
// makes PropChangeName say that somebody else has the name.
constexpr int refused = 200, nameTaken = 204;

class LordWindowsTest : public OnAllScreens<LordTest> {
protected:
    // The pictures count on these values: 9120 of 27,000 experience is shown as 34%, and 12 of 20
    // energy as 60%.
    LordWindowsTest() : OnAllScreens("lord") {
        modules.make(PlatformUtils);
        Config->setUid("148203975512036784");
        user.set_name("Annabella");
        user.set_exp(9120);
        tell(user);
        haveEnergy(12);
    }

    // Without a second argument this also sets the day's purchases back to 0.
    void haveEnergy(int energy, int purchases = 0) {
        lord.mutable_energy()->set_energy(energy);
        lord.mutable_energy()->set_fillnum(purchases);
        tell(lord.energy());
    }
    // Sends the reply of the given type, then lets 0.1 s pass. Tests that measure time must add
    // this to their own pauses.
    template <class Answer>
    void answer(int result = 0) {
        Answer answer;
        answer.set_result(result);
        tell(answer);
        pilot.wait(0.1f);
    }
    // The reference is good only while the window is open. After closeAll, call this again rather
    // than use an old window or button.
    PlayerInfoWindow& show(int tab) {
        auto& window = open<PlayerInfoWindow>({.tab = tab});
        pilot.wait(0.5f);
        return window;
    }
    void closeAll() {
        DialogManager->closeAll();
        pilot.wait(0.5f);
    }

    // Refers to the message inside lord, so what is set here is also part of lord itself.
    pb::SseUserData& user = *lord.mutable_user();
};

INSTANTIATE_TEST_SUITE_P(Screens, LordWindowsTest, allScreens(), screenName);

TEST_P(LordWindowsTest, TellWhoTheLordIs) {
    show(PlayerInfoWindow::Role);
    picture("profile",
            "ID 148203975512036784 … level 45 Annabella Power 203K Squads of 470+ 34% Experience 9120/27,000 "
            "hint juewei1_6 Bailiff 60 prestige a day Upgrade gold_small 620K prestige hint Prestige Level 8 "
            "70% 900/1280 Daily treat energy Energy 60% 12/20");
    std::string copied;
    host::device().setClipboard = [&](const std::string& text) { copied = text; };
    pilot.tap("TextButton_id");
    EXPECT_EQ(copied, Config->uid());
    pilot.tap("btnXiangqing");
    picture("explanation");

    closeAll();
    // Level, title and prestige are at their top here, so there is no next row to show or to pay
    // for. The award of today turns off the other button.
    user.set_level(100);
    user.set_title(20);
    user.set_honorlevel(30);
    user.set_lastaward(ServerTimeData->dateNow());
    tell(user);
    // The leap from level 45 to 100 has opened a PrestigeUpgradePanel, which would cover the
    // profile.
    closeAll();
    // More than the maximum: the bar stops at 100%, while the label still says 25/20.
    haveEnergy(25);
    auto& window = show(PlayerInfoWindow::Role);
    picture("profile_top",
            "juewei1_20 High Sovereign 200 prestige a day Upgrade (grey) … Highest level Done today (grey) "
            "energy Energy 100% 25/20 Full");
    EXPECT_FALSE(window.get("ButtonJuewei").enabled());
    EXPECT_FALSE(window.get("ButtonShengwang").enabled());
    EXPECT_FALSE(window.get("addEngery").visible());
    pilot.tap("juewei_icon");
    picture("title_top", "There is no higher title.");
}

TEST_P(LordWindowsTest, RaiseTheTitleOnceForEachTap) {
    auto& rise = show(PlayerInfoWindow::Role).get("ButtonJuewei");
    pilot.tap(&rise);
    agree();
    EXPECT_EQ(asked("SceTitleUpgrade"), 1);
    EXPECT_FALSE(rise.enabled());
    // A refusal leaves the title as it was, so the same button must work again.
    answer<pb::SseTitleUpgrade>(refused);
    EXPECT_TRUE(rise.enabled());

    closeAll();
    user.set_level(29);  // the next title needs 30
    tell(user);
    // Level 29 is too low, so the tap opens TitleDetail and asks for no payment. The gold is
    // there, hence one "no" and one "yes" in the picture.
    pilot.tap(&show(PlayerInfoWindow::Role).get("ButtonJuewei"));  // it tells what is missing
    picture("title",
            "Now: Bailiff, 60 prestige a day juewei1_7 Next: Knight, 70 prestige a day What this takes no "
            "Lord level 30 yes 620,000 gold");
}

TEST_P(LordWindowsTest, SellEnergyForAsLongAsThereIsAPrice) {
    auto& buy = show(PlayerInfoWindow::Role).get("addEngery");
    pilot.tap(&buy);
    picture("energy", "It takes 10 of your gems, and brings 10 energy.");
    // The first tap only puts the question. The request goes out once the player agrees.
    EXPECT_EQ(asked("SceEnergyFill"), 0);
    pilot.tap("queding");
    EXPECT_EQ(asked("SceEnergyFill"), 1);
    EXPECT_FALSE(buy.enabled());
    answer<pb::SseEnergyFill>();
    haveEnergy(13, 1);
    tell(user);
    EXPECT_TRUE(buy.enabled());

    // With no purchase left, the button stays and its tap tells what a higher VIP level allows. No
    // second request goes out.
    haveEnergy(13, 6);  // all that VIP 5 may buy on one day
    pilot.wait(0.5f);
    pilot.tap(&buy);
    picture("energy_limit", "VIP 6 may buy energy 7 times a day.");
    EXPECT_EQ(asked("SceEnergyFill"), 1);
    // Energy of 13 is below 20, so it is the missing offer that hides the button here, not a full
    // bar.
    haveEnergy(13, 99);
    EXPECT_FALSE(buy.visible());
}

TEST_P(LordWindowsTest, GiveOneGiftADay) {
    auto& window = show(PlayerInfoWindow::Role);
    // The handle becomes empty when the window is gone, so it can be tested after the purchase,
    // when a reference could not.
    const engine::Handle<Dialog> gifts(open<JiaJiangWindow>());
    picture("gifts",
            "Round of Ale Your people remember it: 20 prestige. Give gold_small 2000 … Triumph Your people "
            "remember it: 250 prestige. Give gem_small 50");
    // The name belongs to a button in each row. The question about 50 gems shows that this tap
    // does not land on the Round of Ale, which costs 2000 gold.
    pilot.tap("btnReward");
    picture("gift", "It takes 50 of your gems.");
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceAward"), 1);
    // The gifts close before the answer. The profile below stays open, and its button is off until
    // the refusal comes.
    EXPECT_FALSE(gifts);
    EXPECT_FALSE(window.get("ButtonShengwang").enabled());
    answer<pb::SseAward>(refused);
    EXPECT_TRUE(window.get("ButtonShengwang").enabled());
}

TEST_P(LordWindowsTest, RaiseSkillsForMedals) {
    const int medals = StorageData->count(ItemId::SkillMedal);
    auto& skill = *lord.mutable_skill()->mutable_skill(0);
    // A step costs as many medals as the level that it leads to. With 6 medals and level 6, the
    // next level costs 7, so the button is grey for want of a single medal.
    skill.set_level(medals);
    lord.mutable_skill()->mutable_skill(1)->set_level(SkillModel::topLevel);
    lord.mutable_skill()->mutable_skill(2)->set_level(SkillModel::topLevel - 1);
    tell(lord.skill());
    auto& window = show(PlayerInfoWindow::Skills);
    picture("skills",
            "Medals: 6 … skill_1 Keen Eye (Level 6) Soldiers hit 3% more often (0.5% a level). item_40001 7 "
            "Upgrade (grey) … Light Feet (Level 100) Soldiers dodge 50% more often (0.5% a level). … Killing "
            "Blow (Level 99) Critical hits 49.5% more likely (0.5% a level). item_40001 100 Upgrade (grey)");
    const auto& upgrade = window.get("d_wanjia_jineng/getBtn");
    EXPECT_FALSE(upgrade.enabled()) << "the next level costs one more medal";

    pb::SsePropUpdate won;
    won.add_prop()->set_index(ItemId::SkillMedal);
    // This is the new total, not the number won: 7 medals pay for level 7, but the detail of a
    // skill at level 7 still lacks the 8 that it needs.
    won.mutable_prop(0)->set_num(medals + 1);
    tell(won);
    pilot.tap("d_wanjia_jineng/getBtn");
    EXPECT_EQ(asked("SceSkillUpgrade"), 1);
    EXPECT_FALSE(upgrade.enabled());
    answer<pb::SseSkillUpgrade>(refused);
    EXPECT_TRUE(upgrade.enabled());
    constexpr int taps = 4;
    // Quick taps count as one, even though each earlier request has been answered by then. With
    // the 0.1 s of answer, the taps are 0.2 s apart in the first round and 0.7 s in the second,
    // where all four count.
    for (const auto& [pause, counted] : {std::pair(0.1f, 1), std::pair(0.6f, taps)}) {
        // Keeps the taps before this round from swallowing its first one.
        pilot.wait(2);
        const auto before = asked("SceSkillUpgrade");
        for (int tap = 0; tap < taps; ++tap) {
            pilot.tap(upgrade.screenFrame().centre());
            answer<pb::SseSkillUpgrade>(refused);
            pilot.wait(pause);
        }
        EXPECT_EQ(asked("SceSkillUpgrade") - before, counted) << pause;
    }

    closeAll();
    show(PlayerInfoWindow::Skills);
    pilot.tap("d_wanjia_jineng/icon");
    picture("skill", "Arrow Storm (Level 7) … yes Lord level 8 no Skill medals: 8");
    closeAll();
    // Skills are numbered from 1, but their places in the message from 0: this is the one set to
    // the top level through mutable_skill(1).
    open<SkillDetail>(2);
    picture("skill_top", "Light Feet (Level 100) … Soldiers dodge 50% more often");
    closeAll();
    show(PlayerInfoWindow::Skills);
    pilot.tap("Button_chongzhi");
    picture("reset");
    pilot.tap("queding");
    EXPECT_EQ(asked("SceSkillReset"), 1);
}

TEST_P(LordWindowsTest, SayUnderTheNameThatItIsTaken) {
    // Seven Chinese characters are too long for 12 letters, so one of them counts for more than
    // one letter. The last name is the lord's own once its space is dropped.
    const struct {
        const char *what, *name, *words;
    } cases[] = {{"no_name", "", "Please type a name first."},
                 {"long_name", "七个汉字的名字", "A name has 12 letters at most,"},
                 {"own_name", "Anna bella", "…"}};
    for (const auto& [what, name, words] : cases) {
        open<PropChangeName>();
        pilot.wait(0.5f);
        pilot.type("shuru", name);
        pilot.tap("queding");
        picture(what, words);
        closeAll();
    }
    // The window turned down these names by itself.
    EXPECT_EQ(asked("SceChangeName"), 0);

    auto* dialog = &open<PropChangeName>();
    pilot.wait(0.5f);
    pilot.type("shuru", "Bo");
    pilot.tap("queding");
    answer<pb::SseChangeName>(nameTaken);
    picture("name_taken", "Somebody else has this name.");
    EXPECT_TRUE(dialog->get("tishi").visible());
    // Typing adds to what is there, which makes "Boby", and takes away the complaint about the old
    // name.
    pilot.type("shuru", "by");
    EXPECT_FALSE(dialog->get("tishi").visible());
    pilot.tap("queding");
    EXPECT_EQ(asked("SceChangeName"), 2);

    // The player closes the window before the answer comes, and opens it again for another name. The old
    // answer must not close it.
    dialog->close();
    pilot.wait(0.5f);
    open<PropChangeName>();
    // This answers the request for "Boby" from the closed window. The name changes all the same,
    // but the new window stays.
    answer<pb::SseChangeName>();
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<PropChangeName>());
    EXPECT_EQ(UserData->name(), "Boby");

    pilot.type("shuru", "Cy");
    pilot.tap("queding");
    answer<pb::SseChangeName>();
    picture("renamed", "From now on you are Cy.");
    EXPECT_FALSE(DialogManager->find<PropChangeName>());
}

TEST_P(LordWindowsTest, CelebrateOneNewLevelAtATime) {
    // Returns the panel that is open right after the news of the level, or an empty handle if
    // there is none.
    const auto rise = [this](int level) {
        user.set_level(level);
        tell(user);
        return engine::Handle<Dialog>(DialogManager->find<PrestigeUpgradePanel>());
    };
    // The lord starts at level 45, so he has to go down first for the next levels to be new.
    rise(1);
    EXPECT_FALSE(rise(2));
    const auto third = rise(3);
    pilot.wait(0.8f);
    picture("risen_star");
    pilot.wait(1.2f);
    picture("risen_to_the_world",
            "You are now level 3! By your level each squad holds 50 soldiers, … From now on other lords may "
            "attack your city.");
    // The panel of level 3 is still open here. The new one must replace it, not wait behind it.
    const auto fourth = rise(4);
    EXPECT_TRUE(fourth);
    pilot.wait(2);
    EXPECT_FALSE(third);
    picture("risen", "You are now level 4! By your level each squad holds 60 soldiers,");
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    EXPECT_FALSE(fourth);

    EXPECT_TRUE(rise(5));
    TaskCompleteWindow::tellRewards({{RewardType::Gem, "", 3}});
    // Longer than the 0.3 s after which celebrate looks again. It then finds the reward, closes
    // the panel, and keeps looking until the reward is gone.
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<PrestigeUpgradePanel>())
        << "the reward that brought the level is shown first";
    DialogManager->close<TaskCompleteWindow>();
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<PrestigeUpgradePanel>());
}

}  // namespace
}  // namespace korvalt
