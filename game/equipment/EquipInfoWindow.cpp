/*
 * Shows one piece of equipment in a dialog whose buttons depend on where it was tapped. The dialog
 * keeps its own copy of the piece; when EquipData changes, refresh renews that copy from the bag,
 * or the dialog closes because the piece is gone. Enhancing leads on to EquipWindow, and taking
 * off goes through EquipData.
 */
#include "game/equipment/EquipInfoWindow.h"

#include "game/equipment/EquipItem.h"
#include "game/equipment/EquipWindow.h"
#include "state/GeneralData.h"
#include "ui/AlertMsg.h"
#include "ui/Countdown.h"

namespace korvalt {
namespace {

// Either the first two are shown or the last one.
constexpr const char *leftButton = "takeoff_btn", *rightButton = "enhance_btn", *onlyButton = "enhance2_btn";

}  // namespace

EquipInfoWindow::EquipInfoWindow(const Equipment& item, Place place) : Dialog("equip_info"), item_(item) {
    const bool worn = place == OnGeneral;
    show(leftButton, worn);
    show(rightButton, worn);
    show(onlyButton, !worn);
    text(onlyButton, phrase("KV_QIANG_HUA"));
    onClick(leftButton, [this] { takeOff(); });
    for (const char* button : {rightButton, onlyButton}) onClick(button, [this] { enhance(); });
    closeWith("close_btn");
    watch(EquipData->changed, [this] { EquipData->find(item_.id) ? refresh() : close(); });
    refresh();
    if (item_.expires > 0) showEnd();
}

// Builds the dialog as for a piece in the bag, then gives its one visible button another label and
// action.
EquipInfoWindow::EquipInfoWindow(const Equipment& item, std::function<void()> putOn) : EquipInfoWindow(item) {
    text(onlyButton, phrase("KV_PUT_ON"));
    onClick(onlyButton, [this, putOn = std::move(putOn)] {
        close();
        putOn();
    });
}

void EquipInfoWindow::refresh() {
    // The bag's entry of the same piece knows more than the general's.
    if (const Equipment* inBag = EquipData->find(item_.id)) item_ = *inBag;
    showEquipDetail(*this, item_);
    text("tf_battlenum", whole(item_.power()));
    // Pieces of an event cannot be enhanced; the list in EquipEnhance leaves them out as well.
    enable(rightButton, !item_.ofEvent());
}

void EquipInfoWindow::showEnd() const {
    Widget &box = get("nameText"), &line = get("ending");
    // Makes room for the extra line: a box 40 high with a line of 20 becomes 60. Each call adds
    // the height again, so this runs once, from the constructor.
    box.setSize({box.size().width, box.size().height + line.size().height});
    line.setVisible(true);
    showTimeLeft(*this, "time", item_.expires);
}

void EquipInfoWindow::enhance() {
    // Checked before closing, so that the details stay on screen when the piece is at its top.
    if (item_.level >= item_.topLevel()) return AlertMsg->showFloatMsg(phrase("KV_EQUIP_MAX_LEVEL_TIP"));
    close();
    open<EquipWindow>(WindowTarget()).enhance(item_.id);
}

void EquipInfoWindow::takeOff() {
    const General* wearer = GeneralData->find(item_.generalId);
    // If the general is away, checkAtHome has told the player why nothing happens. The dialog
    // closes either way.
    if (wearer && checkAtHome(*wearer)) EquipData->takeOff(wearer->id, item_.id);
    close();
}

}  // namespace korvalt
