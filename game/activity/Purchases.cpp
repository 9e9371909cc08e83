#include "game/activity/Purchases.h"

#include <algorithm>
#include <map>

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

// How many gems are bought with it. Where there are any, they stand first.
int gemsIn(const Row& pay) {
    const bool isGems = !pay.has("ItemType0") || rewardType(pay.text("ItemType0")) == RewardType::Gem;
    return isGems ? pay.integer("ItemNum0") : 0;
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
    if (isCounted(package.id))
        std::erase_if(awaited_, [&](const auto& other) { return other.id == package.id; });
    awaited_.push_front(package);
}

// The awaited packages that have come together with so many gems.
PurchaseNews::Packages PurchaseNews::come(int gems) {
    Packages counted;
    int known = 0;
    for (auto package = awaited_.begin(); package != awaited_.end(); ++package)
        if (isBought(*package)) {
            counted.push_back(package);
            known += gemsIn(package->pay);
        }
    // For each number of gems, the newest packages that bring it: older ones may have been cancelled in the
    // store.
    std::map<int, Packages> bringing{{known, counted}};
    for (auto package = awaited_.begin(); package != awaited_.end(); ++package) {
        if (isCounted(package->id)) continue;
        for (auto [sum, packages] : std::map(bringing)) {
            packages.push_back(package);
            bringing.try_emplace(sum + gemsIn(package->pay), packages);
        }
    }
    const auto found = bringing.find(gems);
    return found == bringing.end() ? counted : found->second;
}

void PurchaseNews::look() {
    if (lord_ != Config->prefix()) return;
    const int gems = std::max(VipData->totalBuy() - gems_, 0);
    gems_ += gems;  // after a login there are none, until they are told again
    std::vector<Reward> contents;
    for (const auto package : come(gems)) {
        add(contents, contentsOf(package->pay));
        awaited_.erase(package);
    }
    if (!contents.empty()) open<TaskCompleteWindow>(contents, nullptr).text("title", phrase("KV_PURCHASED"));
}

}  // namespace korvalt
