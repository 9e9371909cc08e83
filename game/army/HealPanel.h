#pragma once

#include <utility>
#include <vector>

#include "base/Watcher.h"
#include "ui/List.h"
#include "ui/Price.h"

namespace korvalt {

// A page on which the player heals his wounded: one kind for gold, or all of them for gold or gems. A window
// with such a page keeps this object as long as the page exists; SoilderData->hurt() tells the number for the
// tab's badge.
class HealPanel : View, Watcher {
public:
    explicit HealPanel(const View& page);

private:
    // A kind and how many of it are wounded.
    using Wounded = std::pair<int, int>;

    void refresh();
    void heal(const std::vector<Wounded>& wounded, Currency currency);

    List<Wounded> rows_;
};

}  // namespace korvalt
