#include "game/settings/SettingWindow.h"

#include "game/login/SelectLanguageWindow.h"
#include "game/login/ServerListWindow.h"
#include "game/settings/GameSettingWindow.h"
#include "net/ConnectServerManager.h"
#include "net/IODefines.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr std::pair<const char*, const char*> captions[] = {{"serverList", "KV_SERVER_LIST"},
                                                            {"gameSetting", "KV_GAME_SETTING"},
                                                            {"languageSelect", "KV_LANGUAGE_SELECT"},
                                                            {"chgAccount", "KV_CHG_ACCOUNT"},
                                                            {"friendBtn", "KV_FRIEND"}};

}  // namespace

SettingWindow::SettingWindow() : BaseWindow(WindowTabs{}, text("KV_SETTING")) {
    page(1).fillWith("shezhi_1");
    onSafeClick("serverList", [this] { chooseRegion(); });
    onSafeClick("gameSetting", [] { open<GameSettingWindow>(); });
    onSafeClick("languageSelect", [] { open<SelectLanguageWindow>(); });
    onSafeClick("chgAccount", [] { ConnectServerManager->relogin(); });
    onSafeClick("friendBtn", [] { openWindow("FriendWindow"); });
    watch(LanguageManager->changed, [this] { showTexts(); });
    showTexts();
}

void SettingWindow::showTexts() {
    setTitle(text("KV_SETTING"));
    for (const auto& [button, caption] : captions) text(std::string(button) + "/Label", text(caption));
}

void SettingWindow::chooseRegion() {
    open<ServerListWindow>(IODefines->region, whileOpen([this](int region) {
                               close();
                               ConnectServerManager->changeRegion(region);
                           }));
}

}  // namespace korvalt
