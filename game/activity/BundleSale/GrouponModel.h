#pragma once

#include <vector>

#include "game/activity/TimedActivity.h"
#include "net/PlatformBase.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Bundles for money, and a gift for players who have all of them.
class BundleSale : public ToldActivity<pb::SseActivitySuperGroupBuy> {
public:
    BundleSale() : ToldActivity("GrouponModel") {}

    static std::vector<PayPackage> allBundles();
    bool isBought(const PayPackage& bundle) const;
    int buyProgress() const { return state().shoppingcar_size(); }
    Goal gift() const;
    bool take();
};

inline ActivityModule<BundleSale> GrouponModel;

}  // namespace korvalt
