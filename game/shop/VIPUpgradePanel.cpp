/*
 * Opens a panel with the badge and benefits of the new level each time VipData reports a rise.
 */
#include "game/shop/VIPUpgradePanel.h"

#include "base/IconsConfig.h"
#include "game/Listener.h"
#include "game/shop/VipBenefits.h"
#include "state/VipData.h"
#include "ui/DialogManager.h"

namespace korvalt {

VIPUpgradePanel::VIPUpgradePanel(int level) : Dialog("shengji_vip", {.layer = Layer::Upper}) {
    icon("laLevel", IconsConfig::vipBadge(level));
    addBenefits(view("itemsPanel"), level);
    fitHeight("contentPanel", "itemsPanel");
    closeWith("btnClose");
}

const Listener levels([] {
    return VipData->risen.subscribe([](int level) {
        // A panel still open from an earlier rise is closed first, so two quick rises leave one
        // panel, with the latest level.
        DialogManager->close<VIPUpgradePanel>();
        open<VIPUpgradePanel>(level);
    });
});

}  // namespace korvalt
