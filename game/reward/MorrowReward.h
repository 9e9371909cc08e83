#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// The gift for coming back on the next day: it is announced on the first day, and given on the second.
class MorrowReward : public Dialog {
public:
    explicit MorrowReward(bool rewarded);
};

}  // namespace korvalt
