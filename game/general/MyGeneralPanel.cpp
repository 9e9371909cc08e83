#include "game/general/MyGeneralPanel.h"

#include <string>

#include "base/IconsConfig.h"
#include "game/general/GeneralCard.h"
#include "game/general/GeneralInfoPanel.h"
#include "state/BattleData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/StarMapData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char *exileButton = "TextButton", *dismissButton = "btnLayoff", *toggle = "toggleBtn";

void dismiss(const View& row, const General& general) {
    row.ask({"KV_Fire_General", general.type().integer("JiangHun"), general.name()},
            {.ok = [id = general.id] { GeneralData->dismiss({id}); },
             .stands = [id = general.id] { return GeneralData->isIdle(id); },
             .destroys = true});
}

void showRow(const ListRow& row, const General& general) {
    if (row.isNew) row.view("card").fillWith("general_card");
    showGeneral(row, general);
    const March* march = BattleData->march(general.marchId);
    const std::string state = IconsConfig::generalState(march ? march->state() : 0);
    row.show("stateIcon", !state.empty());
    if (!state.empty()) row.icon("stateIcon", state);
    row.enable(dismissButton, GeneralData->isIdle(general.id) && GeneralData->orders.free());
    row.onClick(dismissButton, [row, general] { dismiss(row, general); });
}

}  // namespace

MyGeneralPanel::MyGeneralPanel(const View& page)
    : page_(page), generals_(page.fillWith("wanjia_jiangling").view("ScrollView_jiang"), "d_jiangling") {
    generals_.whenEmpty(text("KV_PLAYERINFO_EMPTY_TIP"), text("KV_PLAYERINFO_EMPTY_MORE"));
    generals_.opens(toggle, "x_jiangling", [](ListRow part, const General&) {
        return [panel = GeneralInfoPanel(part)](const General& general) { panel.show(general); };
    });
    generals_.onToggle([this] { showButton(); });
    page_.onClick(exileButton, [this] {
        exile_ = std::make_unique<ExilePanel>(page_, [this] { closeExilePanel(); });
        page_.hide("wanjia_jiangling");
    });
    watch(GeneralData->changed, [this] { refresh(); });
    watch(GeneralData->orders.changed, [this] { refresh(); });
    watch(BattleData->changed, [this] { refresh(); });
    watch(EquipData->changed, [this] { refresh(); });
    watch(EquipData->orders.changed, [this] { refresh(); });
    watch(StarMapData->changed, [this] { refresh(); });
    watch(UserData->changed, [this] { refresh(); });
    refresh();
}

bool MyGeneralPanel::closeExilePanel() {
    if (!exile_) return true;
    exile_.reset();
    page_.show("wanjia_jiangling");
    return false;
}

void MyGeneralPanel::refresh() {
    page_.text("Label_shuliang",
               korvalt::text("KV_GENERAL_COUNT", std::to_string(GeneralData->count()) + "/" +
                                                     std::to_string(UserData->mostGenerals())));
    page_.text("lblSoulCount", korvalt::text("KV_OWN_GEN_SOUL_COUNT", GeneralData->souls()));
    generals_.show(GeneralData->all(), showRow);
    showButton();
}

void MyGeneralPanel::showButton() const {
    page_.show(exileButton, GeneralData->count() > 0 && !generals_.opened());
}

}  // namespace korvalt
