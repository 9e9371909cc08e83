/*
 * Puts the current energy offer to the player as a gem purchase, provided the check of the energy
 * queue passes.
 */
#include "state/EnergyOffer.h"

#include "state/UserData.h"
#include "state/VipData.h"
#include "ui/Player.h"

namespace korvalt {

void offerEnergy(const View& window) {
    if (!VipData->requireFreeQueue(Queue::Energy)) return;
    const Row offer = UserData->energyOffer();
    const double price = offer.number("CostGemNum");
    // The question stands only while the purchase count equals the one captured here.
    askToPay(
        window, {"energy_buy", price, offer.integer("RecoverEnergyNum")}, {Currency::Gem, price},
        {.ok = [] { UserData->buyEnergy(); },
         .stands = [bought = UserData->energyPurchases()] { return UserData->energyPurchases() == bought; }});
}

}  // namespace korvalt
