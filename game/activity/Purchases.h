#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Reward.h"
#include "base/Watcher.h"
#include "net/PlatformBase.h"

namespace korvalt {

// Tells the player what has come for his money, however long the store takes.
class PurchaseNews : Watcher {
public:
    PurchaseNews();

private:
    struct Awaited {
        PayPackage package;
        std::string lord;
        int before;  // see soFar()
    };

    void check();

    std::optional<Awaited> awaited_;  // the last one that was ordered
};

}  // namespace korvalt
