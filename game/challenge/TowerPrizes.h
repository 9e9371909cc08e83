#pragma once

#include <string>
#include <vector>

#include "ui/Dialog.h"
#include "ui/Rewards.h"

namespace korvalt {

// All that was won in the tower, or can be.
class TowerPrizes : public Dialog {
public:
    TowerPrizes(const std::string& title, const std::vector<Reward>& prizes);
};

// Shows them in a grid that scrolls, five in a row.
void showPrizes(const View& place, const std::vector<Reward>& prizes, const std::string& whenNone,
                const std::string& more);

}  // namespace korvalt
