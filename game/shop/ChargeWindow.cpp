/*
 * Lists the gem packages on sale together with the VIP badge, the way to the next level and the
 * reward that waits for a payment. The constructor subscribes to the VIP, charge and payment check
 * state, and each change runs refresh(), which fills the whole page anew. A tap on a package's
 * button hands it to PlatformManager, and the result comes back through those same subscriptions.
 */
#include "game/shop/ChargeWindow.h"

#include "base/IconsConfig.h"
#include "game/reward/LoginRewardWindow.h"
#include "game/shop/VIPWindow.h"
#include "game/shop/VipBenefits.h"
#include "net/PlatformManager.h"
#include "state/ChargeData.h"
#include "ui/ColoredText.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Values of the column "DisplayStyle" in "Pay".
enum Tag { Recommended = 1, Limited };

void showPackage(const ListRow& row, const PayPackage& package) {
    const int tag = package.pay.integer("DisplayStyle"), bonus = package.pay.integer("ItemNum1");
    row.icon("icon", package.itemIcon + ".png");
    row.text("name", package.itemName);
    row.text("gems", phrase("KV_Charge_Item_GetGem", package.pay.integer("ItemNum0")));
    row.text("bonus", phrase("KV_Charge_Item_GiveDesc", bonus));
    row.textColor("bonus", tag == Limited ? "rose700" : "leaf700");
    row.show("bonus", bonus > 0);
    row.placeBehind("gems", "bonus");
    row.show("limited", tag == Limited);
    row.show("recommended", tag == Recommended);
    row.text("btnBuy", priceOf(package));
    // The package is captured by value, because the tap comes long after the reference passed to
    // this function may have ended.
    row.onClick("btnBuy", [package] { PlatformManager->serverCharge(package); });
    // The button is off while a check for this package is under way. The window watches the
    // checks, so the button comes back once the check is over.
    row.enable("btnBuy", PlatformManager->checks.free(package.id));
}

}  // namespace

ChargeWindow::ChargeWindow() : BaseWindow(WindowTabs{}, phrase("KV_Charge")) {
    watch({VipData->changed, ChargeData->changed, PlatformManager->checks}, [this] { refresh(); });
}

void ChargeWindow::initPage(View page, int) {
    page.fillWith("d_chongzhi");
    // The list must exist before refresh() at the end of this method fills it.
    packages_ = {page.view("itemsPanel"), "d_chongzhiItem"};
    onClick("btnVip", [] { open<VIPWindow>(); });
    onSafeClick("btnGift", [] { open<LoginRewardWindow>({.tab = LoginRewardWindow::Days}); });
    refresh();
}

void ChargeWindow::refresh() {
    icon("badge", IconsConfig::vipBadge(VipData->level()));
    text("next", VipData->isTopLevel() ? ColoredText("KV_VIP_XXX") : wayToNextLevel("KV_TEXTMARK_charge_1"));
    showReward();
    packages_.show(ChargeData->onSale(), showPackage);
}

void ChargeWindow::showReward() {
    const int level = ChargeData->rewardLevel();
    const bool waits = ChargeData->canTakeReward();
    show("Panel_vipjl/Label", !waits);
    show("Panel_vipjl/waits", waits);
    // Without a reward the text says so; a level above 0 is named in the text, and any other level
    // gets the text about the first charge.
    text("Panel_vipjl/Label", !ChargeData->reward() ? phrase("KV_VIP_REWARD_ALL")
                              : level > 0           ? phrase("KV_Activity_VIPReward_Info", level)
                                                    : phrase("KV_FIRST_CHARGE_INFO"));
    showRewards(view("Panel_vipjl"), rewardsOf(ChargeData->reward()));
}

const NamedWindow named("ChargeWindow", opens<ChargeWindow>);

}  // namespace korvalt
