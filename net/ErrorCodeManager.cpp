#include "net/ErrorCodeManager.h"

#include "base/DBCManager.h"
#include "base/Language.h"
#include "net/Answers.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

enum Code { NoGems = 202, Silent = 204, NoEnergy = 14001 };

// Opens no second box with the same text while the first is open.
void tell(const BoxText& text, const AlertOptions& options = {}) {
    if (!AlertMsg->openBox(text.key())) AlertMsg->showDialog(text, options);
}

}  // namespace

RefusalAlerts::RefusalAlerts() {
    watch(Transport->received, [this](MessageId, const auto& message) {
        if (const int code = resultOf(message)) alertError(code);
    });
    hold(Transport->on([this](const pb::SseEnergy& energy) { energyPurchases_ = energy.fillnum(); }));
}

void RefusalAlerts::alertError(int code) {
    host::log("ErrorCodeManager.alertError -------->>>pkg.result = " + std::to_string(code));
    if (code == Silent) return;
    const std::string key = "ERROR_" + std::to_string(code);
    if (code == NoEnergy)
        offerEnergy(key);
    else if (code == NoGems && !AlertMsg->openBox(key))
        offerGems(key);
    else
        tell(key, {.title = phrase("ERROR_TITLE")});
}

void RefusalAlerts::offerEnergy(const std::string& key) const {
    const Row next = DBCManager->get("RecoverEnergy", energyPurchases_ + 1);
    if (!next) return tell("KV_BUY_ENRGY_UNENOUGH.title");
    const double price = next.number("CostGemNum");
    tell({key, price, next.integer("RecoverEnergyNum")}, {.ok = [price] {
             if (canPay({Currency::Gem, price})) Player->buyEnergy();
         }});
}

}  // namespace korvalt
