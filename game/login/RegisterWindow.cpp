#include "game/login/RegisterWindow.h"

#include "base/Language.h"
#include "base/Strings.h"
#include "engine/Text.h"
#include "game/login/LoginScreen.h"
#include "net/LoginData.h"
#include "net/LoginServer.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char* okButton = "TextButton_quedin";
constexpr size_t longestName = 12;
enum BindCode { Done = 0, NameTaken = 14, AlreadyBound = 15 };

void tell(std::string_view key) { AlertMsg->showDialog(key); }

}  // namespace

RegisterWindow::RegisterWindow(LoginScreens::Bind bind, std::string openid,
                               std::function<void(const Account&)> registered)
    : Dialog("denglu_zhuce_1"), registered_(std::move(registered)) {
    const bool isBind = bind == LoginScreens::Bind::ThisIdentity;
    if (isBind) openid_ = std::move(openid);
    done_ = isBind ? "KV_LOGIN_BIND_ACCOUNT_OK" : "KV_LOGIN_REGIST_ACCOUNT_OK";
    text("biaoti/Label", text(isBind ? "KV_BIND_ACCOUNT" : "KV_REGISTER_TITLE"));
    closeWith("TextButton_quxiao");
    onClick(okButton, [this] { confirm(); });
    onEnter("imgPwdInput2", [this] { press(okButton); });
}

void RegisterWindow::confirm() {
    // Blanks are left out as they are at the login, or this account would never open again.
    const std::string name = trim(textOf("imgAccountInput")), password = trim(textOf("imgPwdInput"));
    if (name.empty()) return tell("KV_SETTING_INVALID_EMAIL_TIP");
    if (engine::countCharacters(name) > longestName) return tell("KV_MAX_ROLE_NAME_LEN");
    if (password != trim(textOf("imgPwdInput2"))) return tell("KV_LOGIN_PWD_ERROR");
    if (password.empty()) return tell("KV_LOGIN_PWD_ERROR_1");
    enable(okButton, false);  // until it is answered
    if (!openid_.empty()) return requestBind({openid_, name, password});
    auto* screen = DialogManager->find<LoginScreen>();
    if (!screen) return;
    screen->requestLoginInfo(LoginScreen::Identity::New, whileOpen([=, this](const LoginAnswer& info) {
                                 openid_ = info.text("openid");
                                 if (openid_.empty()) return enable(okButton);
                                 requestBind({openid_, name, password});
                             }));
}

void RegisterWindow::requestBind(const Account& account) {
    request_ = LoginServer->ask(
        "bind.game",
        {{"openid", account.openid}, {"act", account.act}, {"pwd", account.pwd}, {"inviterId", ""}},
        [this, account](const LoginAnswer& answer) { bound(account, answer.code()); });
}

void RegisterWindow::bound(const Account& account, int code) {
    enable(okButton);
    if (code == NameTaken || code == AlreadyBound)
        return tell("KV_LOGIN_BIND_ACCOUNT_ERROR_" + std::to_string(code));
    if (code != Done) return tell("KV_LOGIN_BIND_ACCOUNT_ERROR");
    LoginData->putAccount(account);
    LoginData->setLocalBind(account.openid, true);
    registered_(account);
    tell(done_);
    close();
}

}  // namespace korvalt
