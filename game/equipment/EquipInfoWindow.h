#pragma once

#include <functional>

#include "state/EquipData.h"
#include "ui/DialogManager.h"

namespace korvalt {

// All about a piece of equipment, and what can be done with it: enhance it, and what else the place allows
// where the player found it.
//     open<EquipInfoWindow>(worn.item, EquipInfoWindow::OnGeneral);
class EquipInfoWindow : public Dialog {
public:
    enum Place { InBag, OnGeneral };
    explicit EquipInfoWindow(const Equipment& item, Place place = InBag);
    // Offers to put it on instead.
    EquipInfoWindow(const Equipment& item, std::function<void()> putOn);

private:
    void refresh();
    void showEnd() const;
    void enhance();
    void takeOff();

    Equipment item_;
};

}  // namespace korvalt
