/*
 * Fills the opened details of a general and sets what its buttons do. It keeps no state: the
 * caller runs showGeneralInfo() again after a change, and pictures, texts and click handlers are
 * made anew from the general passed in. A place leads to the worn item, to a choice of equipment
 * or to a hint about the lock.
 */
#include "game/general/GeneralInfoPanel.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/IconsConfig.h"
#include "game/equipment/EquipInfoWindow.h"
#include "game/equipment/EquipItem.h"
#include "game/equipment/EquipWindow.h"
#include "game/general/GeneralCard.h"
#include "game/general/GoodsSelectWindow.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char* bestButton = "maxBattle_btn";

void showPlace(const View& cell, const General& general, int place) {
    const bool locked = place > general.openPlaces();
    const auto worn = std::ranges::find(general.worn, place, &WornEquipment::place);
    if (worn != general.worn.end()) {
        // EquipData's entry goes before the copy that the general carries; the copy serves when
        // the id isn't known there.
        const Equipment* known = EquipData->find(worn->item.id);
        const Equipment item = known ? *known : worn->item;
        showEquipItem(cell, item);
        cell.onClick("", [item] { open<EquipInfoWindow>(item, EquipInfoWindow::OnGeneral); });
    } else {
        cell.icon("icon", IconsConfig::equipment(locked ? "Equipment_suo" : "Equipment_null"));
        cell.text("tf_icon_level", "");
        cell.onClick(
            "", [general = general.id, place] { open<EquipWindow>({.general = general, .place = place}); });
    }
    // Has to come after the handlers above, so that a locked place explains itself instead of
    // opening a window.
    if (locked)
        cell.onClick("", [place] { AlertMsg->showFloatMsg(phrase("KV_OPEN_EQUIP_CELL", whoOpens(place))); });
}

bool wearsAll(const General& general, const std::vector<int>& set) {
    // Order doesn't matter: worn 7 and 9 match the set 9, 7. Comparing sizes and looking up the
    // worn ids is enough as long as no id is worn twice.
    return set.size() == general.worn.size() && std::ranges::all_of(general.worn, [&](const auto& worn) {
               return std::ranges::count(set, worn.item.id) > 0;
           });
}

void wearBest(const General& general, const std::vector<int>& set) {
    if (!checkAtHome(general)) return;
    if (set.empty())
        AlertMsg->showDialog("KV_EQUIP_PUT_ON_NO_EQUIP");
    else
        EquipData->putOn(general.id, set);
}

}  // namespace

void showGeneralInfo(const View& part, const General& general) {
    showExperience(part.view("jindu"), general);
    part.onClick("zhaomu", [general] { open<GoodsSelectWindow>(general); });

    for (int place = 1; place <= General::places; ++place)
        showPlace(part.view("zhuangbei" + std::to_string(place)), general, place);
    const std::vector<int> best = EquipData->bestSet(general.id, general.openPlaces());
    part.show(bestButton, general.openPlaces() > 0);
    // With an empty best set the button stays lit, so that a tap can tell the player there is
    // nothing to put on. It is grey while an order is pending or when the best set is worn
    // already.
    part.enable(bestButton, EquipData->orders.free() && (best.empty() || !wearsAll(general, best)));
    // The handler outlives this call, so it takes copies of the general and the set.
    part.onClick(bestButton, [=] { wearBest(general, best); });
    showAttributes(part, general);
}

void showAttributes(const View& part, const General& general) {
    part.text("LabelAtlas", whole(general.power()));
    showAttributes(part, GeneralData->attributes(general));
}

}  // namespace korvalt
