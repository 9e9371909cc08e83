/*
 * Registers under the name "Groupon" a window that lists the bundles with their prices and shows
 * above them how far the player is from the gift. The constructor fills in what stays the same
 * while the window is open, and refresh() rewrites the rest from GrouponModel. No purchase is
 * remembered here: the buttons only send orders, and the rows follow the model the next time
 * refresh() runs.
 */
#include "base/GameData.h"
#include "base/ItemId.h"
#include "base/Packages.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/BundleSale/GrouponModel.h"
#include "net/PlatformBase.h"
#include "net/PlatformManager.h"
#include "state/ChargeData.h"
#include "ui/ColoredText.h"
#include "ui/EffectFactory.h"
#include "ui/List.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// Sells three bundles, and has a gift for players who buy all of them.
class Groupon : public ActivityWindow {
public:
    Groupon();

private:
    void refresh() override;

    List<PayPackage> bundles_;
};

Groupon::Groupon()
    : ActivityWindow(*GrouponModel, phrase("KV_SuperGroupon"), "huodong_chaojituangou"),
      bundles_(view("Root"), "huodong_chaojituangou_0") {
    showReward(*this, "rewardImage", {RewardType::Prop, std::to_string(ItemId::WarHorn), 1});
    text("jiangli", ColoredText("KV_Groupon_des01", bundleCount));
    showTimeLeft(view("topPanel"), "Label_Clone", ActivityData->endOf(ActivityId::BundleSale));
}

void Groupon::refresh() {
    text("lblPrice_Clone", outOf(GrouponModel->buyProgress(), bundleCount));
    const Goal gift = GrouponModel->gift();
    showGoal(view("topPanel"), gift, GrouponModel->orders.free(), [] { GrouponModel->take(); });
    effect("btnGetReward", Effect::Reward, gift == Goal::Ready);
    bundles_.show(GrouponModel->allBundles(), [](ListRow row, const PayPackage& bundle) {
        constexpr const char* discounts[bundleCount] = {"KV_PayOff7", "KV_PayOff6", "KV_PayOff5"};
        row.text("name", bundle.itemName);
        // Rows count from 1 and the array from 0: row 1 gets KV_PayOff7, row 3 KV_PayOff5. The
        // index isn't checked, so each bundle needs its entry.
        row.text("biaoqian/textField", phrase(discounts[row.number - 1]));
        showRewards(row, rewardsOf(bundle.pay));
        row.show("textField_yigoumai", GrouponModel->isBought(bundle));
        row.show("btnDraw", !GrouponModel->isBought(bundle));
        row.text("btnDraw", priceOf(bundle));
        // The bundle is captured by value, as the tap comes after this function has returned.
        row.onSafeClick("btnDraw", [bundle] { PlatformManager->serverCharge(bundle); });
        row.enable("btnDraw", PlatformManager->checks.free(bundle.id));
    });
}

const NamedWindow named("Groupon", opens<Groupon>);

}  // namespace korvalt
