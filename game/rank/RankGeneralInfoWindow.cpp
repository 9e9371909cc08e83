#include "game/rank/RankGeneralInfoWindow.h"

#include <string>

#include "base/IconsConfig.h"
#include "game/equipment/EquipItem.h"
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
    for (int place = 1; place <= General::places; ++place) showPlace(general, place);
    text("jianglingpingfen", whole(lord.value));
}

void RankGeneralInfoWindow::showPlace(const General& general, int place) const {
    const View cell = view("zhuangbei" + std::to_string(place));
    if (place <= static_cast<int>(general.worn.size()))
        return showEquipItem(cell, general.worn[static_cast<size_t>(place) - 1].item);
    cell.icon("icon",
              IconsConfig::equipment(place > general.openPlaces() ? "Equipment_suo" : "Equipment_kong"));
    cell.text("tf_icon_level", "");
}

}  // namespace korvalt
