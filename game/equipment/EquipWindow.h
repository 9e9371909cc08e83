#pragma once

#include <optional>

#include "game/equipment/EquipEnhance.h"
#include "game/equipment/EquipList.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The player's equipment: the bag, a page to enhance one piece with others, and one that explains.
//
// For an empty place of a general it offers what he may put on there, puts on what the player chooses, and
// closes. It returns no result: the general's models tell of the change.
//     open<EquipWindow>({.general = general.id, .place = 3});
class EquipWindow : public BaseWindow {
public:
    explicit EquipWindow(const WindowTarget& about);

    // Turns to the page that enhances this piece.
    void enhance(int equipment);

private:
    enum Tab { Bag = 1, Enhance, Help };

    void initPage(View page, int tab) override;
    void refresh();
    void tapped(const Equipment& item);
    void putOn(int equipment);

    const int general_, place_;
    std::optional<EquipList> bag_;
    std::optional<EquipEnhance> enhance_;
};

}  // namespace korvalt
