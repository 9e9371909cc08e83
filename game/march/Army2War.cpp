/*
 * Opens the window if nothing speaks against it, gives each of its two tabs a panel of its own,
 * and keeps the number of hurt entries on the healing tab.
 */
#include "game/march/Army2War.h"

#include <utility>

#include "state/SoilderData.h"
#include "state/VipData.h"

namespace korvalt {

Army2War* Army2War::create(const WarTarget& target) {
    if (DialogManager->find<Army2War>()) return nullptr;
    // Only a World target needs a free march queue; a Campaign or Tower fight opens even when all
    // are taken.
    if (target.kind == WarTarget::World && !VipData->requireFreeQueue(Queue::March)) return nullptr;
    return &open<Army2War>(target);
}

Army2War::Army2War(WarTarget target)
    : BaseWindow(WindowTabs{{phrase("KV_ARMY_PREPARE"), phrase("KV_Cure")}}, phrase("KV_ARMY_BATTLE")),
      target_(std::move(target)) {
    watch(SoilderData->changed, [this] { showBadge(); });
    showBadge();
}

void Army2War::initPage(View page, int tab) {
    if (tab == Prepare)
        army_.emplace(page, target_, [this] { close(); });
    else
        healing_.emplace(page);
}

void Army2War::showBadge() { setTabTip(Heal, static_cast<int>(SoilderData->hurt().size())); }

}  // namespace korvalt
