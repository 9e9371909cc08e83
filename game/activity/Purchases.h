#pragma once

#include <string>
#include <vector>

#include "base/Watcher.h"
#include "net/PlatformBase.h"

namespace korvalt {

// Tells the player what has come for his money, however long the store takes. No message says so: packages
// are known by the gems that they bring, or by what their activity tells.
class PurchaseNews : Watcher {
public:
    PurchaseNews();

private:
    void await(const PayPackage& package);
    void look();

    std::vector<PayPackage> awaited_;  // some of them may have been cancelled in the store
    std::string lord_;                 // who has ordered them
    int gems_ = 0;                     // how many he had bought at the last look
    Subscription looking_;
};

}  // namespace korvalt
