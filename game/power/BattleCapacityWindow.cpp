/*
 * Shows the player's power card on one tab and the ways to more power on the other. Changes in any
 * of the watched models lead to refresh(), which takes a new card from PowerCard and draws it
 * whole.
 */
#include "game/power/BattleCapacityWindow.h"

#include "game/chat/ShareChoice.h"
#include "game/power/PowerCard.h"
#include "state/CityData.h"
#include "state/GeneralData.h"
#include "state/RoleSkillData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UserData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *shareButton = "TextButton_fenxiang", *recruitButton = "simplePanel_no/TextButton";

}  // namespace

BattleCapacityWindow::BattleCapacityWindow()
    : BaseWindow({.captions = {phrase("KV_Power"), phrase("KV_Power_Ways")}}, phrase("KV_Power")) {
    // The orders are watched as well, because the share button depends on whether one is still
    // under way.
    watch({UserData->changed, GeneralData->changed, RoleSkillData->changed, TechnologyData->changed,
           CityData->changed, PowerCard->orders.changed},
          [this] { refresh(); });
}

void BattleCapacityWindow::initPage(View page, int tab) {
    if (tab == Growth) return void(growth_.emplace(page, *this));
    page_ = page.fillWith("zhandouli_1");
    // The equipment layout goes into the card before the first refresh(), which draws into it.
    page_.view("card").fillWith("power_card").view("equipment").fillWith("general_equipment");
    page_.onSafeClick(recruitButton, [] { openWindow("AlehouseWindow"); });
    page_.onSafeClick(shareButton, [] {
        chooseChannel([](pb::SceShareInfo::ShareType channel) { PowerCard->share(channel); },
                      UnionData->isMember());
    });
    refresh();
}

void BattleCapacityWindow::refresh() const {
    // Until the card's tab has been built there is nothing to draw, for instance when the window
    // opens on Growth.
    if (!page_) return;
    showPowerCard(page_, PowerCard->card());
    page_.enable(shareButton, PowerCard->orders.free());
}

const NamedWindow named("BattleCapacityWindow", opens<BattleCapacityWindow>);

}  // namespace korvalt
