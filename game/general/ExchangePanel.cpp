/*
 * Trades a fixed number of souls, `recruitsprite`, for one recruited general; a change in
 * GeneralData runs refresh() again, which rewrites the count and decides whether the button can be
 * pressed.
 */
#include "game/general/ExchangePanel.h"

#include "base/GameData.h"
#include "state/GeneralData.h"
#include "ui/DialogManager.h"

namespace korvalt {

ExchangePanel::ExchangePanel() : Dialog("jianzhu_jgduihuan") {
    closeWith("btnClose");
    text("panel_3/lblDesc2", phrase("KV_EXCHANGE_PANEL3_DESC2", GameDataGeneral::recruitsprite));
    onClick("btnExchange", [] { GeneralData->recruit(1, GeneralModel::Payment::Souls); });
    watch(*GeneralData, [this] { refresh(); });
    refresh();
}

void ExchangePanel::create() {
    if (!DialogManager->find<ExchangePanel>()) open<ExchangePanel>();
}

void ExchangePanel::refresh() const {
    text("lblGenSoulCount", phrase("KV_OWN_GEN_SOUL_COUNT", GeneralData->souls()));
    // Exactly the price is enough, but no other order may be pending.
    enable("btnExchange",
           GeneralData->souls() >= GameDataGeneral::recruitsprite && GeneralData->orders.free());
}

}  // namespace korvalt
