/*
 * Fills a dialog with a shared power card, using the same layouts as the player's own card but
 * without its recruit button.
 */
#include "game/power/BattleCapacityShare.h"

namespace korvalt {

BattleCapacityShare::BattleCapacityShare(const PowerData& card)
    : Dialog("sec_zhandouli_fenxiang", {.layer = Layer::Top, .tapCloses = true}) {
    closeWith("close");
    const View shown = view("card").fillWith("power_card");
    shown.view("equipment").fillWith("general_equipment");
    shown.hide("simplePanel_no/TextButton");
    showPowerCard(shown, card);
}

}  // namespace korvalt
