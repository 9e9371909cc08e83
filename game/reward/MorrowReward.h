#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// The gift for coming again: announced for tomorrow, or given today.
class MorrowReward : public Dialog {
public:
    explicit MorrowReward(bool rewarded);
};

}  // namespace korvalt
