#include "ui/Player.h"

#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {

void alertChargePanel(BoxText text) {
    AlertMsg->showDialog(std::move(text),
                         {.okText = korvalt::text("KV_Charge"), .ok = [] { openWindow("ChargeWindow"); }});
}

bool checkMoneyEnough(Currency currency, double amount) {
    if (Player->hasEnoughMoney(currency, amount)) return true;
    const BoxText message{"KV_Not_Enough_Money", currencyType2Text(currency)};
    if (currency == Currency::Gem)
        alertChargePanel(message);
    else
        AlertMsg->showDialog(message);
    return false;
}

bool checkVipLevel(int level) {
    if (Player->vipLevel() >= level) return true;
    alertChargePanel("ERROR_205");
    return false;
}

}  // namespace korvalt
