/*
 * Brings the client up step by step and hands it over to the login. The constructor opens and
 * claims the folders before there is a stage, makes the modules and starts Startup, whose callback
 * leads through a timer into enter(). That reads tables and battle animations, chooses the server
 * list and shows the login, and a check in later frames removes the start-up once the login is
 * open. From then on background() measures how long the player is away and calls comeBack after a
 * long absence.
 */
#include "app/Game.h"

#include <chrono>
#include <exception>
#include <stdexcept>
#include <thread>
#include <utility>

#include "app/Modules.h"
#include "base/DBCManager.h"
#include "base/Language.h"
#include "base/Modules.h"
#include "base/Timers.h"
#include "engine/Desktop.h"
#include "engine/Layout.h"
#include "engine/Picture.h"
#include "engine/Theme.h"
#include "game/store/Adapters.h"
#include "host/Clock.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/Log.h"
#include "host/Settings.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformManager.h"
#include "net/ServerData.h"
#include "net/statisticsManager.h"
#include "ui/AlertMsg.h"
#include "ui/AnimationModel.h"

namespace korvalt {
namespace {

// The login server forgets players who are away for longer.
constexpr std::int64_t longestAway = 30;

// Players may bring texts of their own.
constexpr const char* customLanguage = "/storage/sdcard0/korvalt/cusLan0";

constexpr const char* title = "Korvalt";

// Two clients in one folder would overwrite each other's accounts. One that was ended a moment ago may still
// hold it.
void claimHome() {
    // Forty tries with pauses of 50 milliseconds give an earlier client about two seconds to let
    // go.
    constexpr int tries = 40;
    for (int i = 0; i < tries; ++i) {
        if (host::claimWritableFolder()) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    // The modules of Game aren't made yet, since its stage is initialised first. The notice needs
    // its phrase now, so a small set is made for this function alone.
    Modules modules;
    makeBaseModules(modules);
    const std::string notice = phrase("KV_ALREADY_OPEN");
    if (!host::settings().headless) {
        engine::joinDesktop(title, false);
        host::device().showMessage(notice, nullptr);
    }
    throw std::runtime_error(notice);
}

// Runs while stage_ is being initialised, so an exception from here ends the start before the
// game's stage exists. The folders must be open before claimHome can claim the writable one.
engine::StageSettings screen() {
    const host::Settings& settings = host::settings();
    host::setDebugFlag(settings.debug);
    if (!host::openFolders(settings.data, settings.home))
        throw std::runtime_error("the folder " + settings.home + " can't be written");
    claimHome();
    // Without a size in the settings the stage gets 640 by 960 and true as its last value. A given
    // size makes that false, even if it is 640 by 960 as well.
    const auto [width, height] = settings.size.value_or(host::ScreenSize{640, 960});
    return {title, width, height, settings.headless, !settings.size};
}

// The update may have replaced files that the start-up has already read.
void forgetOldFiles() {
    engine::Stage& stage = engine::stage();
    stage.pictures().forget();
    stage.layouts().forget();
    stage.theme().load("look.txt");
    Animations->forget();
    LanguageManager->reload();
}

// Battles need these at once, so they are read now.
void prepareBattleAnimations() {
    const std::string war = "animation/war/anim_";
    // Arm 1 with tier 1 gives anim_10001.xml and arm 4 with tier 6 gives anim_40006.xml, 24 files
    // in all.
    for (int arm = 1; arm <= 4; ++arm)
        for (int tier = 1; tier <= 6; ++tier)
            Animations->prepare(war + std::to_string(arm * 10'000 + tier) + ".xml");
    for (const char* name : {"frog", "blow", "pkStar"}) Animations->prepare(war + name + ".xml");
    Animations->prepare("animation/other/anim_pata.xml");
}

}  // namespace

Game::Game() : stage_(screen()) {
    makeModules(modules_);
    PlatformManager->init(host::settings().store, makeAdapter(host::settings().store));
    PlatformManager->currentPlatform().expectLogin();
    // Comes last, because its callback leads to enter(), which needs the modules and the platform
    // from above.
    startup_.emplace([this] { updated(); });
}

void Game::updated() {
    // The timer lets the callback of Startup return before enter() begins. Its handle is kept,
    // since a Subscription ends what it stands for when it goes.
    entering_ = setTimeout(
        [this] {
            try {
                enter();
                statisticsManager->startup("startupEntryMainEnd");
            } catch (const std::exception& error) {
                host::warn("the game can't be entered: ", error.what());
                AlertMsg->showDialog("KV_ENTRY_FAILED", {.cancel = [] { host::device().quit(); }});
            }
        },
        0);
}

void Game::enter() {
    // Old files are forgotten before anything below is read. The languages are also reloaded
    // before the player's own texts are put on top of them.
    if (startup_->hasNewFiles()) forgetOldFiles();
    if (const auto texts = host::readFile(customLanguage)) LanguageManager->useCustom(*texts);
    DBCManager->loadAll();
    prepareBattleAnimations();

    if (!PlatformManager->currentPlatform().isReady()) {
        AlertMsg->showDialog("KV_NO_STORE", {.cancel = [] { host::device().quit(); }});
        return;
    }
    PlatformManager->currentPlatform().execute();
    ServerData->setServerList(PlatformManager->currentPlatform().getServerList());
    // The platform's list stands unless the start-up brought regions and the settings name a
    // store.
    if (const auto& regions = startup_->regions(); regions && !host::settings().store.empty())
        ServerData->setServerList(*regions);

    watch(stage_.backgrounded(), [this](bool away) { background(away); });
    PlatformManager->currentPlatform().showLogin();
    // Some stores let the login screen open only when they are ready.
    startupEnds_ = addEnterFrame([this] {
        if (!Login->opened()) return;
        startup_.reset();
        // Ends this very callback and must stay its last statement, as the captured pointer may be
        // gone afterwards.
        startupEnds_.reset();
    });
}

void Game::background(bool away) {
    // Stores the new start of an absence, or 0 on return, and yields the old one. Leaving at 1000
    // and returning at 1030 gives 30, which is just enough to reconnect; 1029 isn't. A return
    // without a departure finds 0 and does nothing.
    const std::int64_t now = host::getTime(), since = std::exchange(awaySince_, away ? now : 0);
    if (!away && since > 0 && now - since >= longestAway) ConnectServerManager->comeBack();
}

}  // namespace korvalt
