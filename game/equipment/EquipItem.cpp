#include "game/equipment/EquipItem.h"

#include "state/GeneralData.h"
#include "ui/AlertMsg.h"

namespace korvalt {

void showEquipItem(const View& cell, const Equipment& item) {
    cell.icon("icon", item.icon());
    cell.text("tf_icon_level", "+" + std::to_string(item.level));
}

bool checkAtHome(const General& general) {
    const bool atHome = GeneralData->state(general) == GeneralModel::State::Waits;
    if (!atHome) AlertMsg->showFloatMsg(text("KV_EQUIP_GENERAL_NO_HOME"));
    return atHome;
}

}  // namespace korvalt
