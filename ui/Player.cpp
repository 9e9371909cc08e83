#include "ui/Player.h"

#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {

void alertChargePanel(std::string_view message) {
    AlertMsg->showDialog(message, {.ok = [] { openWindow("ChargeWindow"); }, .okText = text("KV_Charge")});
}

bool checkMoneyEnough(Currency currency, double amount) {
    if (Player->hasEnoughMoney(currency, amount)) return true;
    const std::string message = text("KV_Not_Enough_Money", currencyType2Text(currency));
    if (currency == Currency::Gem)
        alertChargePanel(message);
    else
        AlertMsg->showDialog(message);
    return false;
}

bool checkVipLevel(int level) {
    if (Player->vipLevel() >= level) return true;
    alertChargePanel(text("ERROR_205"));
    return false;
}

}  // namespace korvalt
