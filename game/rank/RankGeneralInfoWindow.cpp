/*
 * Fills the dialog once from a lord's entry, whose value is the general's score here; the soldiers
 * are the number that came with the entry, not one worked out from the attributes.
 */
#include "game/rank/RankGeneralInfoWindow.h"

#include "game/general/GeneralCard.h"

namespace korvalt {

RankGeneralInfoWindow::RankGeneralInfoWindow(const RankEntry& lord)
    : Dialog("paihang_jianglingxq", {.tapCloses = true}) {
    closeWith("close");
    text("title", lord.name);
    const General& general = lord.general;
    showGeneral(*this, general);
    text("soldierCount/textField", whole(lord.soldiers));
    showAttributes(*this, general.attributes());
    showEquipment(*this, general, {}, "zhuangbei");
    text("jianglingpingfen", whole(lord.value));
}

}  // namespace korvalt
