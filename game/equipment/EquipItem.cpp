/*
 * Writes a piece of equipment into widgets that are found by name, and checks whether a general is
 * free to change what he wears. showEquipDetail starts with showEquipItem, so its box needs the
 * widgets of a cell too.
 */
#include "game/equipment/EquipItem.h"

#include "state/GeneralData.h"
#include "ui/AlertMsg.h"
#include "ui/Quality.h"

namespace korvalt {

void showEquipItem(const View& cell, const Equipment& item) {
    cell.icon("icon", item.icon());
    cell.text("tf_icon_level", "+" + std::to_string(item.level));
}

void showEquipDetail(const View& box, const Equipment& item) {
    const Row row = item.row();
    showEquipItem(box, item);
    box.text("tf_title", phrase(row.text("Name")));
    box.textColor("tf_title", equipmentColorOnInk(item.quality()));
    box.text("tf_desc", phrase(row.text("Desc")));
    box.text("const_shuxing", phrase(row.text("EffectDesc")) + item.effect());
    const General* wearer = GeneralData->find(item.generalId);
    box.show("pingzhi", wearer);
    // Without a wearer the panel is hidden, and there is no portrait or name to fill in.
    if (!wearer) return;
    box.icon("pingzhi/icon", wearer->portrait());
    box.text("pingzhi/wujiang", phrase("KV_EQUIP_PUTON", wearer->name()));
}

bool checkAtHome(const General& general) {
    // Any state other than Waits counts as away.
    const bool atHome = GeneralData->state(general) == GeneralModel::State::Waits;
    if (!atHome) AlertMsg->showFloatMsg(phrase("KV_EQUIP_GENERAL_NO_HOME"));
    return atHome;
}

}  // namespace korvalt
