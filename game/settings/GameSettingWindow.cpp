/*
 * Builds a list of switches from one table. Sound switches act at once and are stored on the
 * device, while notice switches only change notices_, which goes to the server when the window
 * closes. The model's options are read again whenever it reports a change, so the switches follow
 * what the server holds.
 */
#include "game/settings/GameSettingWindow.h"

#include <algorithm>

#include "base/LocalStore.h"
#include "base/Sound.h"
#include "engine/Audio.h"
#include "engine/Stage.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *music = "gameMusic", *effects = "gameMusicEffect";

// A switch, or the heading above some of them.
struct Setting {
    const char* id;                       // also the key of its text
    bool PushOptions::*notice = nullptr;  // kept by the server
    const char* sound = nullptr;          // kept on this device, under that key

    // A switch sets just one of the two pointers; a heading sets neither.
    bool isHeading() const { return !notice && !sound; }
};
const std::vector<Setting> settings = {{"KV_MSG"},
                                       {"KV_MSG_ISLAND_ATTACKED", &PushOptions::attack},
                                       {"KV_MSG_BUILD_COMPLETE", &PushOptions::buildFinish},
                                       {"KV_MSG_RESEARCH_COMPLETE", &PushOptions::developFinish},
                                       {"KV_MSG_ENERGY_FULL", &PushOptions::energy},
                                       {"KV_MSG_ABOUT_UNION", &PushOptions::alliance},
                                       {"KV_GAME"},
                                       {"KV_MUSIC_SETTIONG", nullptr, music},
                                       {"KV_SFX_SETTING", nullptr, effects}};

void allowSound(const char* key, bool allowed) {
    LocalStore->put(key, allowed ? "1" : "0");
    // Compares addresses, not letters. It works because the table holds this very pointer. Effects
    // need nothing more than the stored value here.
    if (key != music) return;
    if (allowed)
        playGameBackMusic();
    else
        engine::stage().audio().stopMusic();
}

}  // namespace

GameSettingWindow::GameSettingWindow() : BaseWindow(WindowTabs{}, phrase("KV_GAME_SETTING")) {
    const List<Setting> list(page(1).fillWith("GameSettingView").view("itemsPanel"), [](const Setting& each) {
        return each.isHeading() ? "SetItemTitle" : "SetItem";
    });
    const auto refresh = [this, list] {
        // Until the server has told the options, all notices show as off.
        notices_ = PushOptionData->options().value_or(PushOptions());
        list.show(settings, [this](ListRow row, const Setting& setting) {
            row.text("textField", phrase(setting.id));
            if (setting.isHeading()) return;
            row.check("toggle", setting.notice ? notices_.*setting.notice : checkPlayMusic(setting.sound));
            // A notice can be switched only when the options are known and no earlier order is
            // under way; sounds depend on neither.
            row.enable("toggle",
                       setting.sound || (PushOptionData->options() && PushOptionData->orders.free()));
            row.onCheck("toggle", [this, setting](bool on) {
                if (setting.notice)
                    notices_.*setting.notice = on;
                else
                    allowSound(setting.sound, on);
            });
        });
    };
    watch(*PushOptionData, refresh);
    refresh();
}

// Before the server has told its options, choose sends nothing, so the default values can't
// overwrite the real ones.
void GameSettingWindow::preCloseCallback() { PushOptionData->choose(notices_); }

const NamedWindow named("GameSettingWindow", opens<GameSettingWindow>);

}  // namespace korvalt
