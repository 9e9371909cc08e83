#pragma once

#include <functional>
#include <map>
#include <utility>

#include "game/march/Formation.h"
#include "ui/HowMany.h"
#include "ui/List.h"

namespace korvalt {

// Asks which soldiers go into a place of an army, and how many. It covers the page as long as it exists.
class SoldierPicker {
public:
    // The answer is an empty troop when the player has changed his mind.
    SoldierPicker(const View& page, const Formation& army, std::function<void(const Troop&)> answer);
    SoldierPicker(const SoldierPicker&) = delete;
    ~SoldierPicker() { panel_.root().remove(); }

    // Shows who is free now.
    void show(const Formation& army);

private:
    using Kind = std::pair<int, int>;  // the kind, and how many of it are free

    void choose(const Kind& kind);
    void refresh();

    View panel_;
    List<Kind> kinds_;
    std::vector<Kind> free_;
    int soldier_ = 0, most_ = 0;
    HowMany number_;
};

}  // namespace korvalt
