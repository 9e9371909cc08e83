#include "net/PlatformManager.h"

#include "base/Timers.h"
#include "host/Clock.h"
#include "host/Log.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformLocal.h"
#include "protocol/pay.pb.h"

namespace korvalt {
namespace {

// Milliseconds.
constexpr double doubleTap = 1200;
constexpr double beforeIdentity = 2000;  // the login screen's title plays first

}  // namespace

std::vector<ServerCountry> PlatformBase::getServerList() const {
    return {{1, "KV_CHINA", "icon/nations/server_china.png", {{1, 1, 5, "KV_CHINA_1", true}}}};
}

void PlatformBase::showLogin() { ConnectServerManager->login(); }
void PlatformBase::leaveAccount() { ConnectServerManager->relogin(); }

void StorePlatform::init(const std::string& store, std::unique_ptr<PlatformBase> adapter) {
    host::log("Current Platform is : " + store);
    adapter_ = adapter ? std::move(adapter) : std::make_unique<PlatformLocal>();
    adapter_->name = store;
}

void StorePlatform::getLoginInfo(PlatformBase::IdentityCallback known, bool retry) {
    adapter_->expectLogin();
    identity_ = setTimeout([this, known, retry] { adapter_->getLoginInfo(known, retry); }, beforeIdentity);
}

void StorePlatform::clearLoginWindow() {
    identity_.reset();
    adapter_->clearLoginWindow();
}

void StorePlatform::serverCharge(const PayPackage& package) {
    // Some stores sell at once, without asking the player again. On a double tap the answer could come
    // between the two taps, and the second tap could hit another package.
    if (host::getTimer() < nextSale_) return;
    pb::SceClientUserPayCheck request;
    request.set_payid(package.id);
    const auto agreed = [this, package](const pb::SseClientUserPayCheck& answer) {
        const bool isMeant = !answer.has_payid() || answer.payid() == package.id;
        if (!isMeant || !settle(package.id)) return;
        nextSale_ = host::getTimer() + doubleTap;
        adapter_->serverCharge(package);
    };
    if (!checks.send(request, package.id, agreed, [this, package](int) { settle(package.id); })) return;
    pending_ = package.id;
    host::log("check pay state");
    ordered.emit(package);
}

// Only the first answer counts. A second one, to an order that seemed lost, must not open the store again.
bool StorePlatform::settle(int package) {
    if (pending_ != package) return false;
    pending_ = 0;
    return true;
}

}  // namespace korvalt
