/*
 * Drives the settings windows through the pilot and checks the pictures, the requests to the
 * server and the calls to the store kits. SettingsTest runs on each of the screens, and
 * StoreSettingsTest adds a store that begin() sets up before the window opens. SettingsRules runs
 * its test once, without a screen parameter, because it looks at sounds and requests rather than
 * at pictures. Language, store and modules are shared state, so the order of the steps within a
 * test matters.
 */
#include "base/Sound.h"
#include "engine/Audio.h"
#include "game/settings/GameSettingWindow.h"
#include "game/settings/SettingWindow.h"
#include "game/store/Adapters.h"
#include "game/testing/LordTest.h"
#include "game/testing/ScriptedKit.h"
#include "host/Settings.h"
#include "protocol/player.pb.h"
#include "ui/ListPanel.h"

namespace korvalt {
namespace {

class SettingsTest : public OnAllScreens<LordTest> {
protected:
    explicit SettingsTest(engine::StageSettings screen = GetParam()) : OnAllScreens("settings", screen) {}
};

INSTANTIATE_TEST_SUITE_P(Screens, SettingsTest, allScreens(), screenName);

TEST_P(SettingsTest, StayOpenBelowTheChoiceOfLanguage) {
    const auto& window = open<SettingWindow>();
    picture("all");
    pilot.tap("languageSelect");
    pilot.wait(0.5f);
    LanguageManager->changeLang("zh-CN");
    DialogManager->topDialog()->close();
    picture("all_cn");
    EXPECT_EQ(window.textOf("languageSelect/Label"), phrase("KV_LANGUAGE_SELECT"));
    pilot.tap("gameSetting");
    picture("game_cn");
    LanguageManager->changeLang("en");
    DialogManager->topDialog()->close();
    pilot.wait(1);
    pilot.tap("gameSetting");
    picture("game", "Attacks on your city yes (grey) … Music yes (on)");
}

// The settings in a build for an app store.
struct StoreSettingsTest : SettingsTest {
    // The store's name lives in settings that outlast the fixture, so it is reset here and the
    // next test doesn't start in this one's store.
    ~StoreSettingsTest() override { host::settings().store = ""; }

    // The name and the adapter have to be in place before the window opens, since the window is
    // checked for what this store offers.
    void begin(const std::string& store) {
        host::settings().store = store;
        PlatformManager->init(store, makeAdapter(store));
        open<SettingWindow>();
        pilot.wait(0.5f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, StoreSettingsTest, allScreens(), screenName);

TEST_P(StoreSettingsTest, OfferWhatTheStoreHas) {
    ScriptedKit pp("SDK_PP"), ky("KYHelper");
    begin("PP");
    picture("pp", "Switch account … PP account");
    pilot.tap("contactUs");
    EXPECT_EQ(pp.calls, std::vector<std::string>{"showCenter "});
    DialogManager->find<SettingWindow>()->close();

    // In this store its kit asks for the other account, while the game runs on.
    begin("KY");
    EXPECT_FALSE(pilot.sees("contactUs"));
    pilot.tap("chgAccount");
    pilot.wait(0.5f);
    EXPECT_EQ(ky.calls, std::vector<std::string>{"switchAccount  {}"});
    EXPECT_FALSE(DialogManager->find<SettingWindow>());

    begin("MI");
    EXPECT_FALSE(pilot.sees("chgAccount"));
    picture("mi");
}

class SettingsRules : public SettingsTest {
protected:
    // The explicit argument keeps the default, GetParam(), from being evaluated: a TEST_F has no
    // parameter, and googletest fails when one is asked for.
    SettingsRules() : SettingsTest({}) {}

    // Opens the window, presses the switches in these rows and closes it again.
    void press(std::initializer_list<int> rows) {
        pilot.wait(0.5f);
        auto& window = open<GameSettingWindow>();
        pilot.wait(0.5f);
        // The list is the last child of its panel. A cast to a reference throws if that ever
        // changes, so the test stops instead of pressing something else.
        auto& list = dynamic_cast<ListPanel&>(*window.get("itemsPanel").children().back());
        for (const int row : rows) pilot.tap(&list.row(row).get("toggle"));
        window.close();
    }
};

TEST_F(SettingsRules, SoundsObeyAtOnceAndNoticesWhenTheWindowCloses) {
    constexpr int attacks = 2, energy = 5, music = 8, effects = 9;
    PushOptions wanted = *PushOptionData->options();
    wanted.attack = !wanted.attack;
    wanted.energy = !wanted.energy;
    playGameBackMusic();
    press({attacks, energy, music});
    tell(pb::SseSetPushOption());
    // Two notices were switched in one visit, yet a single request carries both, because they are
    // sent when the window closes.
    EXPECT_EQ(PushOptionData->options(), wanted);
    EXPECT_EQ(asked("SceSetPushOption"), 1);
    EXPECT_FALSE(engine::stage().audio().isPlaying("sound/cityGround.mp3"));
    EXPECT_FALSE(checkPlayMusic("gameMusic"));
    // The second press on music turns it on again, while effects are pressed for the first time
    // and go off. Neither is a notice, so the options stay as they were.
    press({music, effects});
    EXPECT_EQ(PushOptionData->options(), wanted);
    EXPECT_TRUE(engine::stage().audio().isPlaying("sound/cityGround.mp3"));
    EXPECT_FALSE(checkPlayMusic("gameMusicEffect"));

    // Clearing what was heard makes the count below start from 0, so that the earlier request
    // doesn't hide a new one.
    server.heard.clear();
    modules.restoreOriginal();
    press({});
    EXPECT_EQ(asked("SceSetPushOption"), 0) << "nobody knows what this player had chosen";
}

}  // namespace
}  // namespace korvalt
