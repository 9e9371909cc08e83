/*
 * Builds the bundles from the "Pay" table, and derives from the server's state which are bought
 * and how the gift stands.
 */
#include "game/activity/BundleSale/GrouponModel.h"

#include <algorithm>

#include "base/Packages.h"
#include "base/Reward.h"
#include "state/ChargeData.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {

std::vector<PayPackage> BundleSale::allBundles() {
    std::vector<PayPackage> packages;
    for (int id = firstBundle; id < firstBundle + bundleCount; ++id) {
        PayPackage bundle = payPackage(DBCManager->get("Pay", id));
        // The first reward lends the bundle its icon, so each bundle must have at least one.
        const Reward first = rewardsOf(bundle.pay).at(0);
        bundle.itemIcon = Player->getRawItem(first.type, first.index).icon;
        packages.push_back(std::move(bundle));
    }
    return packages;
}

bool BundleSale::isBought(const PayPackage& bundle) const {
    return std::ranges::count(state().shoppingcar(), bundle.id) > 0;
}

Goal BundleSale::gift() const {
    // Must come first: the count of bought bundles alone would still say Ready after the gift was
    // taken.
    if (state().take()) return Goal::Taken;
    return buyProgress() == bundleCount ? Goal::Ready : Goal::Ahead;
}

bool BundleSale::take() {
    return orders.send(pb::SceActivitySuperGroupBuyTake(), 0, [this] {
        // Lets gift() say Taken without waiting for a new state.
        change([](State& sale) { sale.set_take(true); });
        AlertMsg->showDialog("KV_GROUPON_REWARD_SUCCESSFUL");
    });
}

}  // namespace korvalt
