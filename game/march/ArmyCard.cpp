/*
 * Fills panels with the two parts of an army: a general's card with his equipment, and one place
 * of soldiers at a time. The text under "generalSoilderNum" tells how many soldiers the lord's
 * level adds, or that the general is a guard.
 */
#include "game/march/ArmyCard.h"

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "game/general/GeneralCard.h"

namespace korvalt {

void showLeader(const View& panel, const General& general, int led, int lordLevel) {
    const View card = panel.view("card").fillWith("general_card");
    showGeneral(card, general);
    card.text("soldierCount/textField", whole(led));
    showEquipment(panel.view("equipment").fillWith("general_equipment"), general);
    // When the level adds nothing, the text is emptied, so that a panel shown again keeps no
    // earlier number.
    const int added = DBCManager->reached("PersonalLevel", lordLevel).integer("SoldiersNum");
    panel.text("generalSoilderNum", added > 0 ? phrase("KV_ARMY_PLACES", added) : "");
}

void showGuard(const View& panel, const General& general, const Row& point) {
    showGeneral(panel.view("card").fillWith("general_card"), general, point);
    showEquipment(panel.view("equipment").fillWith("general_equipment"), general, point.text("Quality"));
    panel.text("generalSoilderNum", phrase("KV_REPORT_GUARDS"));
}

void showPlace(const View& panel, int place, int soldier, int number) {
    const View view = panel.view("bing_" + std::to_string(place));
    // An empty place asks for kind 0, whatever kind was passed. Every part is set in either case:
    // 50 of an unknown kind show the phrase for unknown soldiers and "50".
    const Row row = DBCManager->get("Soilder", number > 0 ? soldier : 0);
    view.icon("bingzhongtubiao", IconsConfig::soldier(row ? row.text("Icon") : "xunzejundui_wu"));
    view.show("Label_wu", number <= 0);
    view.text("mingcheng", number <= 0 ? "" : phrase(row ? row.text("Name") : "KV_ARMY_UNKNOWN"));
    view.text("Label_shuliang", number <= 0 ? "" : whole(number));
}

}  // namespace korvalt
