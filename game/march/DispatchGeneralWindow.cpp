/*
 * Lists the generals who can take over an army and hands the id of the chosen one to the caller's
 * function. The list is built anew whenever the generals or the marches change, since both decide
 * who is free.
 */
#include "game/march/DispatchGeneralWindow.h"

#include <utility>

#include "game/general/GeneralCard.h"
#include "game/general/GeneralInfoPanel.h"
#include "state/BattleData.h"
#include "state/GeneralData.h"

namespace korvalt {

// Without a present general the type is 0, which stands for nobody to leave out.
DispatchGeneralWindow::DispatchGeneralWindow(int current, bool forDefence, std::function<void(int)> chosen)
    : BaseWindow(WindowTabs{{phrase("KV_General")}}, phrase("KV_CHANGE_GENERAL")),
      currentType_(GeneralData->find(current) ? GeneralData->find(current)->typeId : 0),
      forDefence_(forDefence),
      chosen_(std::move(chosen)) {
    watch(GeneralData->changed, [this] { refresh(); });
    watch(BattleData->changed, [this] { refresh(); });
}

void DispatchGeneralWindow::initPage(View page, int) {
    generals_ = {
        addItemsPanel(page, "icon/generals/Icon_Tavern_General.png"), "d_jiangling_0", {.stepwise = true}};
    generals_.whenEmpty(phrase("KV_NO_OTHER_GENERAL"), phrase("KV_NO_OTHER_GENERAL_MORE"));
    // The outer function runs to build the opened part, and the one it returns fills that part
    // with a general.
    generals_.opens("toggleBtn", "x_jiangling_0", [](ListRow part, const General&) {
        part.view("equipment").fillWith("general_equipment");
        return [part](const General& general) {
            showEquipment(part.view("equipment"), general);
            showAttributes(part, general);
        };
    });
    refresh();
}

void DispatchGeneralWindow::refresh() {
    // all() puts the general who defends the city first.
    std::vector<General> generals = GeneralData->all();
    // The general who defends the city stays in the list only when the army is for the defence.
    std::erase_if(generals, [this](const General& general) {
        const auto state = GeneralData->state(general);
        return general.typeId == currentType_ || state == GeneralModel::State::Marches ||
               (state == GeneralModel::State::Defends && !forDefence_);
    });
    generals_.show(std::move(generals), [this](ListRow row, const General& general) {
        if (row.isNew) row.view("card").fillWith("general_card");
        showGeneral(row, general);
        // The choice is passed on before close(), while the window and its function surely still
        // exist.
        row.onClick("btnLayoff", [this, id = general.id] {
            chosen_(id);
            close();
        });
    });
}

}  // namespace korvalt
