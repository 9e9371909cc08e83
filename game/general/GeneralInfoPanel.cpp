#include "game/general/GeneralInfoPanel.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/general/GeneralCard.h"
#include "game/general/GoodsSelectWindow.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* bestButton = "maxBattle_btn";

bool wearsAll(const General& general, const std::vector<int>& set) {
    return set.size() == general.worn.size() && std::ranges::all_of(general.worn, [&](const auto& worn) {
               return std::ranges::count(set, worn.item.id) > 0;
           });
}

void wearBest(const General& general) {
    if (general.marchId > 0) return AlertMsg->showFloatMsg(text("KV_EQUIP_GENERAL_NO_HOME"));
    const std::vector<int> set = EquipData->bestSet(general.id, general.openPlaces());
    if (set.empty())
        AlertMsg->showDialog("KV_EQUIP_PUT_ON_NO_EQUIP");
    else
        EquipData->putOn(general.id, set);
}

void tapPlace(const General& general, int place) {
    if (place > general.openPlaces())
        return AlertMsg->showFloatMsg(text("KV_OPEN_EQUIP_CELL", whoOpens(place)));
    openWindow("EquipWindow");
}

}  // namespace

GeneralInfoPanel::GeneralInfoPanel(const View& part)
    : part_(part), places_(part.view("places").fillWith("general_equipment")) {}

void GeneralInfoPanel::show(const General& general) const {
    showExperience(part_.view("jindu"), general);
    part_.onClick("zhaomu", [general] { open<GoodsSelectWindow>(general); });

    showEquipment(places_, general);
    for (int place = 1; place <= General::places; ++place)
        places_.onClick("jineng_" + std::to_string(place), [=] { tapPlace(general, place); });
    part_.text("LabelAtlas", std::to_string(general.power()));
    const std::vector<int> best = EquipData->bestSet(general.id, general.openPlaces());
    part_.show(bestButton, general.openPlaces() > 0);
    part_.enable(bestButton, EquipData->orders.free() && (best.empty() || !wearsAll(general, best)));
    part_.onClick(bestButton, [general] { wearBest(general); });

    const General::Attributes sum = GeneralData->attributes(general);
    part_.text("strengthTxt", std::string(TextArgument(sum.strength)));
    part_.text("agileTxt", std::string(TextArgument(sum.agility)));
    part_.text("brainsTxt", std::string(TextArgument(sum.intelligence)));
    part_.text("enduranceTxt", std::string(TextArgument(sum.endurance)));
}

}  // namespace korvalt
