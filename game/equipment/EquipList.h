#pragma once

#include <vector>

#include "state/EquipData.h"
#include "ui/List.h"
#include "ui/Tabs.h"

namespace korvalt {

// The page of a window that shows the equipment bag by quality, and sells more room in it. For a general it
// offers only what he may put on.
class EquipList {
public:
    // For the general 0, the page shows everything in the bag.
    EquipList(const View& page, int general, std::function<void(const Equipment&)> tapped);
    EquipList(const EquipList&) = delete;

    void refresh() const;

private:
    std::vector<Equipment> offered(int quality) const;
    void buyRoom() const;

    const View page_;
    const int general_;
    const std::function<void(const Equipment&)> tapped_;
    TabBar tabs_;
    List<Equipment> cells_;
};

}  // namespace korvalt
