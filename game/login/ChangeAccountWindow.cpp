#include "game/login/ChangeAccountWindow.h"

#include "base/Language.h"
#include "base/Strings.h"
#include "net/ConnectServerManager.h"
#include "net/IODefines.h"
#include "net/LoginServer.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char* loginButton = "TextButton_denglu";

}  // namespace

ChangeAccountWindow::ChangeAccountWindow(std::function<void(const LoginAnswer&)> changed)
    : Dialog("denglu_zhanghao_1"), changed_(std::move(changed)) {
    IODefines->superUser.mark = false;
    closeWith("btnClose");
    onClick(loginButton, [this] { login(); });
    onEnter("TextField", [this] { press(loginButton); });
}

ChangeAccountWindow::ChangeAccountWindow(ForDevelopers) : ChangeAccountWindow(nullptr) {}

void ChangeAccountWindow::login() {
    const std::string account = trim(textOf("TextField_Clone")), password = trim(textOf("TextField"));
    if (account.empty()) return void(AlertMsg->showDialog("KV_SETTING_INVALID_EMAIL_TIP"));
    if (password.empty()) return void(AlertMsg->showDialog("account_create_wrong3"));
    if (!changed_) {
        IODefines->superUser = {true, account, password};
        return close();
    }
    enable(loginButton, false);  // until it is answered
    hold(ConnectServerManager->changeAccount(account, password, [this](const LoginAnswer& answer) {
        enable(loginButton);
        if (answer.code() != 0) return;
        changed_(answer);
        close();
    }));
}

}  // namespace korvalt
