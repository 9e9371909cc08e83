#include "game/login/CreateRoleWindow.h"

#include "base/Language.h"
#include "base/Strings.h"
#include "game/login/LoginScreen.h"
#include "net/Events.h"
#include "net/PlatformUtils.h"
#include "net/statisticsManager.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char *nameField = "tiName", *diceButton = "Button_shaizi", *okButton = "TextButton_queren",
                     *refusalTip = "Label_tishi", *lengthTip = "Label_tishi_len";

}  // namespace

CreateRoleWindow::CreateRoleWindow(std::function<void(const std::string&)> chosen)
    : BaseWindow("denglu_chuangjianjuese_1", {}, {.motion = Motion::Slide}),
      chosen_(std::move(chosen)),
      behind_(DialogManager->find<LoginScreen>()) {
    statisticsManager->web("CreateRole_preopen", PlatformUtils->getDeviceName());
    if (behind_)
        behind_->showButtons(false);
    else
        text("Label", phrase("KV_LOGIN_CREATE_ROLE_WECOME.elsewhere"));
    show(diceButton, LanguageManager->isCnLan());
    onClick(diceButton, [this] { proposeName(); });
    onClick(okButton, [this] { confirm(); });
    onEnter(nameField, [this] { press(okButton); });
    onType(nameField, [this](const std::string&) { checkName(); });
    if (LanguageManager->isCnLan()) proposeName();
    checkName();
    watch(loginResult, [this] { asked_ = false; });
}

void CreateRoleWindow::openedCallback() {
    statisticsManager->web("CreateRole_opened", PlatformUtils->getDeviceName());
    if (name().empty()) startTyping(nameField);
}

void CreateRoleWindow::closeCallback() {
    if (behind_) behind_->showButtons(true);
}

std::string CreateRoleWindow::name() const { return textOf(nameField); }

void CreateRoleWindow::proposeName() {
    text(nameField, LanguageManager->getRndRoleName());
    checkName();
}

void CreateRoleWindow::checkName() {
    const bool valid = isShortName(name());
    show(lengthTip, !valid);
    enable(okButton, valid);
    hide(refusalTip);
}

void CreateRoleWindow::confirm() {
    if (name().empty()) {
        AlertMsg->showDialog("KV_LOGIN_CREATE_ROLE_NEED_NAME",
                             {.closed = whileOpen([this] { startTyping(nameField); })});
        return;
    }
    if (std::exchange(asked_, true)) return;
    hide(refusalTip);
    chosen_(name());
}

void CreateRoleWindow::handleInvalidName(int code) {
    text(refusalTip, phrase("KV_LOGIN_ERROR_" + std::to_string(code)));
    show(refusalTip);  // until he types another
}

}  // namespace korvalt
