/*
 * Shows the menu of settings, whose buttons open other windows or act on the platform's account.
 * The captions table serves twice: the constructor uses it to hide the buttons that the platform
 * doesn't offer, and showTexts to fill in the labels. A change of language while the window is
 * open runs showTexts again.
 */
#include "game/settings/SettingWindow.h"

#include "game/login/SelectLanguageWindow.h"
#include "game/login/ServerListWindow.h"
#include "game/settings/GameSettingWindow.h"
#include "net/ConnectServerManager.h"
#include "net/IODefines.h"
#include "net/PlatformManager.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// A button missing here keeps its own visibility and gets no text.
constexpr std::pair<const char*, const char*> captions[] = {{"serverList", "KV_SERVER_LIST"},
                                                            {"gameSetting", "KV_GAME_SETTING"},
                                                            {"languageSelect", "KV_LANGUAGE_SELECT"},
                                                            {"chgAccount", "KV_CHG_ACCOUNT"},
                                                            {"friendBtn", "KV_FRIEND"},
                                                            {"contactUs", "KV_PP"}};

// Only two buttons depend on the platform: chgAccount needs otherAccount and contactUs needs
// center. Any other is shown.
bool isOffered(std::string_view button) {
    const auto offered = PlatformManager->currentPlatform().buttons();
    return button == "chgAccount" ? offered.otherAccount : button != "contactUs" || offered.center;
}

}  // namespace

SettingWindow::SettingWindow() : BaseWindow(WindowTabs{}, phrase("KV_SETTING")) {
    page(1).fillWith("shezhi_1");
    onSafeClick("serverList", [this] { chooseRegion(); });
    onSafeClick("gameSetting", [] { open<GameSettingWindow>(); });
    onSafeClick("languageSelect", [] { open<SelectLanguageWindow>(); });
    onSafeClick("chgAccount", [this] {
        close();
        PlatformManager->currentPlatform().leaveAccount();
    });
    onSafeClick("friendBtn", [] { openWindow("FriendWindow"); });
    onSafeClick("contactUs", [] { PlatformManager->currentPlatform().showCenter(); });
    for (const auto& [button, caption] : captions) show(button, isOffered(button));
    // The language window is opened from here, so this one must change its texts without being
    // built again.
    watch(LanguageManager->changed, [this] { showTexts(); });
    showTexts();
}

void SettingWindow::showTexts() {
    setTitle(phrase("KV_SETTING"));
    // The label lies inside its button, as in serverList/Label.
    for (const auto& [button, caption] : captions) text(std::string(button) + "/Label", phrase(caption));
}

void SettingWindow::chooseRegion() {
    open<ServerListWindow>(IODefines->region, whileOpen([this](int region) {
                               close();
                               ConnectServerManager->changeRegion(region);
                           }));
}

const NamedWindow named("SettingWindow", opens<SettingWindow>);

}  // namespace korvalt
