#include "game/activity/Purchases.h"

#include <utility>

#include "base/Config.h"
#include "base/Packages.h"
#include "game/activity/GrouponModel.h"
#include "game/reward/TaskCompleteWindow.h"
#include "net/PlatformManager.h"
#include "state/VipData.h"

namespace korvalt {
namespace {

// What grows when it comes: bundles are counted, all others bring gems.
int soFar(const PayPackage& package) {
    return isBundle(package.id) ? GrouponModel->isBought(package) : VipData->totalBuy();
}

std::vector<Reward> contentsOf(const Row& pay) {
    if (pay.has("ItemType0")) return rewardsOf(pay);
    return {{RewardType::Gem, "", pay.number("ItemNum0") + pay.number("ItemNum1")}};
}

}  // namespace

PurchaseNews::PurchaseNews() {
    watch(PlatformManager->ordered, [this](const PayPackage& package) {
        awaited_ = {package, Config->prefix(), soFar(package)};
    });
    watch({VipData->changed, GrouponModel->changed}, [this] { check(); });
}

void PurchaseNews::check() {
    if (!awaited_ || awaited_->lord != Config->prefix() || soFar(awaited_->package) <= awaited_->before)
        return;
    const Row pay = std::exchange(awaited_, {})->package.pay;
    open<TaskCompleteWindow>(contentsOf(pay), nullptr).text("title", phrase("KV_PURCHASED"));
}

}  // namespace korvalt
