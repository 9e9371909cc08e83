#pragma once

#include <list>
#include <string>
#include <vector>

#include "base/Watcher.h"
#include "net/PlatformBase.h"

namespace korvalt {

// Tells the player what he has got for his money, however long the store takes. No message says which package
// has come. So it is recognised by the gems that it brings, or by what its activity tells.
class PurchaseNews : Watcher {
public:
    PurchaseNews();

private:
    using Packages = std::vector<std::list<PayPackage>::iterator>;

    void await(const PayPackage& package);
    Packages come(int gems);
    void look();

    std::list<PayPackage> awaited_;  // the newest first
    std::string lord_;               // who has ordered them
    int gems_ = 0;                   // how many he had bought at the last look
    Subscription looking_;
};

}  // namespace korvalt
