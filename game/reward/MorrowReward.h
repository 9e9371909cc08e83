#pragma once

#include "base/Watcher.h"
#include "ui/Dialog.h"

namespace korvalt {

// The gift for coming again: announced for tomorrow, or given today.
class MorrowReward : public Dialog {
public:
    explicit MorrowReward(bool rewarded);
};

// Opens it as soon as the server tells of the gift.
struct MorrowNews : Watcher {
    MorrowNews();
};

}  // namespace korvalt
