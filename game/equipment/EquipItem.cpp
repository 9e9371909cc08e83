#include "game/equipment/EquipItem.h"

#include "ui/AlertMsg.h"

namespace korvalt {

void showEquipItem(const View& cell, const Equipment& item) {
    cell.icon("icon", item.icon());
    cell.text("tf_icon_level", "+" + std::to_string(item.level));
}

bool checkAtHome(const General& general) {
    if (general.marchId > 0) AlertMsg->showFloatMsg(text("KV_EQUIP_GENERAL_NO_HOME"));
    return general.marchId == 0;
}

}  // namespace korvalt
