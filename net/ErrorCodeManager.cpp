/*
 * Listens to everything the transport receives and turns each nonzero result into a box. Most
 * codes show the text ERROR_ plus the number; too few gems or too little energy lead to an offer
 * to buy instead.
 */
#include "net/ErrorCodeManager.h"

#include "base/Language.h"
#include "net/Answers.h"
#include "net/Transport.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

enum Code { NoGems = 202, Silent = 204, NoEnergy = 14001 };

// Opens no second box with the same text while the first is open.
void tell(const BoxText& text, const AlertOptions& options = {}) {
    if (!AlertMsg->openBox(text.key())) AlertMsg->showDialog(text, options);
}

// The box keeps the price it showed: with 50 gems on display, it stands only while the offer still
// costs 50. Without an offer a plain text is shown.
void offerEnergy(const std::string& key) {
    const Row offer = Player->energyOffer();
    if (!offer) return tell("KV_BUY_ENRGY_UNENOUGH.title");
    const double price = offer.number("CostGemNum");
    tell({key, price, offer.integer("RecoverEnergyNum")},
         {.ok =
              [price] {
                  if (canPay({Currency::Gem, price})) Player->buyEnergy();
              },
          .stands = [price] { return Player->energyOffer().number("CostGemNum") == price; }});
}

// Silent is logged but opens no box. A repeated NoGems falls through to tell, which sees the open
// box and adds none.
void alertError(int code) {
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

}  // namespace

RefusalAlerts::RefusalAlerts() {
    watch(Transport->received, [](MessageId, const auto& message) {
        if (const int code = resultOf(message)) alertError(code);
    });
}

}  // namespace korvalt
