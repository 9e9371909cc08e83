#pragma once

#include <vector>

#include "state/EquipData.h"
#include "ui/List.h"

namespace korvalt {

// The page that makes one piece of equipment stronger and uses others up for it. First the player chooses
// that piece, then those to use up; the page shows the result before he decides.
class EquipEnhance {
public:
    explicit EquipEnhance(const View& page);
    EquipEnhance(const EquipEnhance&) = delete;

    // Sets the piece to make stronger; 0 lets the player choose it.
    void choose(int equipment);
    void refresh();

private:
    void showPieces(const Equipment* target);
    void showResult(const Equipment& target, const std::vector<Equipment>& fed) const;
    void chooseMany();
    void enhance();

    const View page_;
    int target_ = 0;
    List<Equipment> pieces_;
};

}  // namespace korvalt
