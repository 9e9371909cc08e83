#pragma once

#include <string>
#include <vector>

#include "base/Reward.h"
#include "ui/Dialog.h"

namespace korvalt {

// Lists all prizes of one kind that can be won. A tap beside the list closes it.
class PrizeList : public Dialog {
public:
    PrizeList(const std::string& title, const std::vector<Reward>& prizes);
};

}  // namespace korvalt
