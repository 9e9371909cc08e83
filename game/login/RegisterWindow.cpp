#include "game/login/RegisterWindow.h"

#include "base/Language.h"
#include "base/Strings.h"
#include "engine/Text.h"
#include "net/LoginData.h"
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
    : Dialog("denglu_zhuce_1", {.messagesAt = aboveBoxes}), registered_(std::move(registered)) {
    const bool isBind = bind == LoginScreens::Bind::ThisIdentity;
    if (isBind) openid_ = std::move(openid);
    text("biaoti/Label", phrase(isBind ? "KV_BIND_ACCOUNT" : "KV_REGISTER_TITLE"));
    closeWith("TextButton_quxiao");
    onClick(okButton, [this] { confirm(); });
    onEnter("imgPwdInput2", [this] { press(okButton); });
}

void RegisterWindow::confirm() {
    // The login leaves out blanks, too. If they were kept here, the player could never log in with this
    // account.
    const std::string name = trim(textOf("imgAccountInput")), password = trim(textOf("imgPwdInput"));
    if (name.empty()) return tell("KV_SETTING_INVALID_EMAIL_TIP");
    if (engine::countCharacters(name) > longestName) return tell("KV_MAX_ACCOUNT_NAME_LEN");
    if (password != trim(textOf("imgPwdInput2"))) return tell("KV_LOGIN_PWD_ERROR");
    if (password.empty()) return tell("KV_LOGIN_PWD_ERROR_1");
    enable(okButton, false);  // until it is answered
    if (openid_.empty())
        requestGuest(name, password);
    else
        requestBind({openid_, name, password});
}

void RegisterWindow::requestGuest(const std::string& name, const std::string& password) {
    hold(LoginServer->ask("index.game", {{"mac", LoginData->newGuestKey()}},
                          [=, this](const LoginAnswer& answer) {
                              openid_ = answer.text("openid");
                              if (openid_.empty()) return refuse(answer.code());
                              guest_ = answer;
                              requestBind({openid_, name, password});
                          }));
}

void RegisterWindow::requestBind(const Account& account) {
    const auto refused = whileOpen([=, this](int code) {
        // When the player cancelled an earlier registration too late, its guest got the account all the same.
        // So this account needs another guest.
        const bool isTaken = code == AlreadyBound && guest_ && guest_->number("bind") == 1;
        if (!isTaken) return refuse(code);
        LoginData->forgetGuestKey();
        requestGuest(account.act, account.pwd);
    });
    const auto done = whileOpen([this] { close(); });
    const auto answered = [=, guest = guest_, registered = registered_](const LoginAnswer& answer) {
        if (answer.code() != Done) return refused(answer.code());
        if (guest) LoginData->putIdentity(*guest);
        LoginData->putAccount(account);
        LoginData->setLocalBind(account.openid, true);
        registered(account);
        tell(guest ? "KV_LOGIN_REGIST_ACCOUNT_OK" : "KV_LOGIN_BIND_ACCOUNT_OK");
        done();
    };
    Subscription request = LoginServer->ask(
        "bind.game",
        {{"openid", account.openid}, {"act", account.act}, {"pwd", account.pwd}, {"inviterId", ""}},
        answered);
    // When the player closes the window, a new account is given up and he keeps his identity. An account for
    // his present city is made all the same, and he is told so.
    if (guest_)
        hold(std::move(request));
    else
        request.keepForever();
}

void RegisterWindow::refuse(int code) {
    enable(okButton);
    if (code == NameTaken || code == AlreadyBound)
        tell("KV_LOGIN_BIND_ACCOUNT_ERROR_" + std::to_string(code));
    else
        tell("KV_LOGIN_BIND_ACCOUNT_ERROR");
}

}  // namespace korvalt
