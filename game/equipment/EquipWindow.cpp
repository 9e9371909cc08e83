/*
 * Shows the player's equipment on tabs whose pages are built in initPage(), so bag_ and enhance_
 * stay empty until their tab has been made. Changes of the models end in refresh(), which skips a
 * page that isn't there yet. A tap on a piece in the bag goes to tapped(), and for a general it
 * leads on to putOn() once the player has confirmed it in the info window.
 */
#include "game/equipment/EquipWindow.h"

#include "game/equipment/EquipInfoWindow.h"
#include "game/equipment/EquipItem.h"
#include "state/GeneralData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {

EquipWindow::EquipWindow(const WindowTarget& about)
    : BaseWindow(WindowTabs{{phrase("KV_EQUIP_LIST"), phrase("KV_QIANG_HUA"), phrase("KV_DECLARE")}},
                 phrase("KV_EQUIP")),
      general_(about.general),
      place_(about.place) {
    watch(*EquipData, [this] { refresh(); });
    if (general_ != 0) watch(GeneralData->changed, [this] { refresh(); });
}

void EquipWindow::initPage(View page, int tab) {
    if (tab == Bag)
        bag_.emplace(page, general_, [this](const Equipment& item) { tapped(item); });
    else if (tab == Enhance)
        enhance_.emplace(page);
    else
        page.fillWith("equip_shuoming");
}

void EquipWindow::refresh() {
    if (bag_) bag_->refresh();
    if (enhance_) enhance_->refresh();
}

void EquipWindow::enhance(int equipment) {
    changeTabWithIndex(Enhance);
    // The tab must be turned first, because enhance_ is filled in initPage() and may not be
    // dereferenced before.
    enhance_->choose(equipment);
}

void EquipWindow::tapped(const Equipment& item) {
    if (general_ != 0)
        open<EquipInfoWindow>(item, whileOpen([this, id = item.id] { putOn(id); }));
    else if (item.ofEvent())
        openWindow("PumpkinPiece", {.equipment = item.id});
    else
        open<EquipInfoWindow>(item);
}

void EquipWindow::putOn(int equipment) {
    const General* general = GeneralData->find(general_);
    // Looks the general up again by id, as he may have marched off or gone since the window
    // opened.
    if (general && checkAtHome(*general)) EquipData->putOn(general_, place_, equipment);
    close();
}

const NamedWindow named("EquipWindow", opens<EquipWindow>);

}  // namespace korvalt
