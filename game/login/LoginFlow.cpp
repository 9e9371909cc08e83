#include "game/login/LoginFlow.h"

#include "base/Language.h"
#include "game/login/ChangeAccountWindow.h"
#include "game/login/CreateRoleWindow.h"
#include "game/login/LoginScreen.h"
#include "game/login/RegisterWindow.h"
#include "game/main/MainScreen.h"
#include "host/Device.h"
#include "ui/AlertMsg.h"

namespace korvalt {
void LoginFlow::open() {
    close();
    closeRoleWindow();
    Ui->leave();
    korvalt::open<LoginScreen>(std::exchange(first_, false));
}

void LoginFlow::close() { DialogManager->close<LoginScreen>(); }

bool LoginFlow::opened() const { return DialogManager->find<LoginScreen>() != nullptr; }

void LoginFlow::adapt(const LoginLook& look) {
    if (auto* screen = DialogManager->find<LoginScreen>()) screen->adapt(look);
}

void LoginFlow::createRole(std::function<void(const std::string& name)> chosen) {
    if (DialogManager->find<CreateRoleWindow>()) return;
    korvalt::open<CreateRoleWindow>([chosen = std::move(chosen)](const std::string& name) {
        if (auto* screen = DialogManager->find<LoginScreen>()) screen->waitForEntry();
        chosen(name);
    });
}

void LoginFlow::handleInvalidName(int code) {
    if (auto* window = DialogManager->find<CreateRoleWindow>()) window->handleInvalidName(code);
}

void LoginFlow::closeRoleWindow() { DialogManager->close<CreateRoleWindow>(); }

void LoginFlow::showStopServeView(const std::string& notice) {
    AlertMsg->showDialog(notice, {.title = phrase("KV_STOP_SERVE.title"),
                                  .okText = phrase("KV_STOP_SERVE.ok"),
                                  .cancel = [] { host::device().quit(); }});
}

void LoginFlow::showLoading(bool shown) {
    if (!shown)
        loading_.reset();
    else if (!loading_ || loading_->hasEnded())
        loading_.emplace();
}

void LoginFlow::openAccountWindow(std::function<void(const LoginAnswer&)> changed) {
    korvalt::open<ChangeAccountWindow>(std::move(changed));
}

void LoginFlow::openRegisterWindow(Bind bind, const std::string& openid,
                                   std::function<void(const Account&)> registered) {
    korvalt::open<RegisterWindow>(bind, openid, std::move(registered));
}

}  // namespace korvalt
