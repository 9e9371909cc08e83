#include "game/activity/Purchases.h"

#include <algorithm>

#include "base/Config.h"
#include "base/Packages.h"
#include "base/Timers.h"
#include "game/activity/BundleSale/GrouponModel.h"
#include "game/activity/VipPacks/ActivityVipBuyData.h"
#include "game/reward/TaskCompleteWindow.h"
#include "net/PlatformManager.h"
#include "state/VipData.h"

namespace korvalt {
namespace {

std::vector<Reward> contentsOf(const Row& pay) {
    if (pay.has("ItemType0")) return rewardsOf(pay);
    return {{RewardType::Gem, "", pay.number("ItemNum0") + pay.number("ItemNum1")}};
}

// Whether an activity tells when this package has come. Packages of gems are recognised by how many gems
// come.
bool isCounted(int id) { return isBundle(id) || isVipPack(id); }
bool isBought(const PayPackage& package) {
    if (isBundle(package.id)) return GrouponModel->isBought(package);
    const Row next = ActivityVipBuyData->next();
    return isVipPack(package.id) && (!next || next.integer("Id") > package.id);
}

}  // namespace

PurchaseNews::PurchaseNews() {
    watch(PlatformManager->ordered, [this](const PayPackage& package) { await(package); });
    // Looks in the next step, when everything that the server has told together is there.
    watch({VipData->changed, GrouponModel->changed, ActivityVipBuyData->changed}, [this] {
        if (!awaited_.empty()) looking_ = setTimeout([this] { look(); }, 0);
    });
}

void PurchaseNews::await(const PayPackage& package) {
    if (lord_ != Config->prefix()) awaited_.clear();
    lord_ = Config->prefix();
    if (awaited_.empty()) gems_ = VipData->totalBuy();
    std::erase_if(awaited_, [&](const PayPackage& other) { return other.id == package.id; });
    awaited_.push_back(package);
}

void PurchaseNews::look() {
    if (lord_ != Config->prefix()) return;
    const int gems = VipData->totalBuy() - gems_;
    if (gems > 0) gems_ += gems;  // after a login there are none, until they are told again
    auto come = std::ranges::find_if(awaited_, isBought);
    if (come == awaited_.end())
        come = std::ranges::find_if(awaited_, [gems](const PayPackage& package) {
            return !isCounted(package.id) && gems > 0 && gems == package.pay.integer("ItemNum0");
        });
    if (come == awaited_.end()) return;
    const Row pay = come->pay;
    awaited_.erase(come);
    open<TaskCompleteWindow>(contentsOf(pay), nullptr).text("title", phrase("KV_PURCHASED"));
}

}  // namespace korvalt
