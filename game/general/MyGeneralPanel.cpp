/*
 * Shows the player's generals as a list whose rows open for details. A change in the watched data
 * runs refresh(), which hands the current generals to the list, and showRow(), showHead() and
 * showPart() fill its pieces. The panel for dismissing many lies on the same page: opening it from
 * the head hides the list, and closeExilePanel() brings the list back.
 */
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

constexpr const char* dismissButton = "btnLayoff";

void dismiss(const View& part, const General& general) {
    // He may be sent out while the question is open, so `stands` looks him up by id each time
    // instead of relying on the copy.
    part.ask({"KV_Fire_General", general.type().integer("JiangHun"), general.name()},
             {.ok = [id = general.id] { GeneralData->dismiss({id}); },
              .stands = [id = general.id] { return GeneralData->isIdle(id); },
              .destroys = true});
}

void showRow(const ListRow& row, const General& general) {
    // The card's layout is put in once per row; later refreshes only fill its widgets.
    if (row.isNew) row.view("card").fillWith("general_card");
    showGeneral(row, general);
    // What counts is a march that BattleData knows, not the id stored with the general. Without
    // one the state is 0, and a state that has no picture hides the icon.
    const March* march = BattleData->march(general.marchId);
    const std::string state = IconsConfig::generalState(march ? march->state() : 0);
    row.show("stateIcon", !state.empty());
    if (!state.empty()) row.icon("stateIcon", state);
}

void showPart(const View& part, const General& general) {
    showGeneralInfo(part, general);
    part.enable(dismissButton, GeneralData->isIdle(general.id) && GeneralData->orders.free());
    part.onClick(dismissButton, [part, general] { dismiss(part, general); });
}

}  // namespace

MyGeneralPanel::MyGeneralPanel(const View& page)
    : page_(page),
      generals_(addItemsPanel(page, "icon/generals/Icon_Tavern_General.png"), "d_jiangling",
                {.stepwise = true}) {
    generals_.head("wanjia_jiangling", [this](ListRow head) { showHead(head); });
    generals_.whenEmpty(phrase("KV_PLAYERINFO_EMPTY_TIP"), phrase("KV_PLAYERINFO_EMPTY_MORE"));
    // The part is captured once, and the returned function can fill it again with a newer state of
    // the general.
    generals_.opens("toggleBtn", "x_jiangling", [](ListRow part, const General&) {
        return [part](const General& general) { showPart(part, general); };
    });
    // The marches decide the state icons and who may be dismissed, EquipData the worn items, and
    // UserData the upper limit in the head.
    watch({*GeneralData, BattleData->changed, *EquipData, StarMapData->changed, UserData->changed},
          [this] { refresh(); });
    refresh();
}

void MyGeneralPanel::showHead(const View& head) {
    head.text("Label_shuliang",
              phrase("KV_GENERAL_COUNT", outOf(GeneralData->count(), UserData->mostGenerals())));
    head.text("lblSoulCount", phrase("KV_OWN_GEN_SOUL_COUNT", GeneralData->souls()));
    head.show("TextButton", GeneralData->count() > 0);
    head.onClick("TextButton", [this] {
        exile_ = std::make_unique<ExilePanel>(page_, [this] { closeExilePanel(); });
        generals_.panel()->setVisible(false);
    });
}

void MyGeneralPanel::refresh() { generals_.show(GeneralData->all(), showRow); }

bool MyGeneralPanel::closeExilePanel() {
    if (!exile_) return true;
    // Destroying the panel removes its view and forgets the chosen generals, so it starts empty
    // the next time.
    exile_.reset();
    generals_.panel()->setVisible(true);
    return false;
}

}  // namespace korvalt
