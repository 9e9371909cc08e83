#pragma once

#include <functional>

#include "state/EquipData.h"
#include "ui/DialogManager.h"

namespace korvalt {

// The details of a piece of equipment. The player can enhance it here; what else he can do depends on where
// he tapped it.
//     open<EquipInfoWindow>(worn.item, EquipInfoWindow::OnGeneral);
class EquipInfoWindow : public Dialog {
public:
    enum Place { InBag, OnGeneral };
    explicit EquipInfoWindow(const Equipment& item, Place place = InBag);
    // Offers to put it on, instead of enhancing it.
    EquipInfoWindow(const Equipment& item, std::function<void()> putOn);

private:
    void refresh();
    void showEnd() const;
    void enhance();
    void takeOff();

    Equipment item_;
};

}  // namespace korvalt
