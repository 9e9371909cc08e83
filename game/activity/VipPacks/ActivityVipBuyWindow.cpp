/*
 * Offers the one pack that the model names as next. refresh() rebuilds the whole window from that
 * pack, so after a purchase the following pack takes its place, and the window closes when none is
 * left. A click either starts the payment or names the VIP level that is missing.
 */
#include "base/Reward.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/VipPacks/ActivityVipBuyData.h"
#include "net/PlatformManager.h"
#include "state/ChargeData.h"
#include "ui/List.h"
#include "ui/Price.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Sells the pack of the next VIP level.
class ActivityVipBuyWindow : public ActivityWindow {
public:
    ActivityVipBuyWindow();

private:
    void refresh() override;

    List<Reward> contents_;
};

}  // namespace

ActivityVipBuyWindow::ActivityVipBuyWindow()
    : ActivityWindow(*ActivityVipBuyData, phrase("KV_Activity_VIPReward_Title"), "vip"),
      contents_(view("libao"), "vip_di") {}

void ActivityVipBuyWindow::refresh() {
    const Row pay = ActivityVipBuyData->next();
    if (!pay) return close();
    const PayPackage package = payPackage(pay);
    // The ids of the packs count up from vipPacks, so the id vipPacks + 3 is the pack of level 3.
    const int level = package.id - vipPacks;
    icon("icon", package.itemIcon + ".png");
    text("biaoqian/lblPrice", phrase("KV_Activity_VIPReward_Prompt", level));
    text("baoshiText", pay.text("GemValue"));
    showPrice(view("TextButton"), priceOf(package));
    contents_.show(
        rewardsOf(pay),
        [](ListRow row, const Reward& reward) {
            row.text("txtMonthCard", showReward(row, "icon", reward).name);
            row.text("txtDesc", "x" + shortNumber(reward.count));
        },
        package.id);
    enable("TextButton", PlatformManager->checks.free(package.id));
    // Set anew at each refresh, because the handler holds copies of the pack and its level and
    // would otherwise sell the one before.
    onSafeClick("TextButton", [package, level] {
        // Compared at the click and not at the refresh, so a level gained in between counts.
        if (Player->vipLevel() >= level)
            PlatformManager->serverCharge(package);
        else
            AlertMsg->showFloatMsg(phrase("KV_VIP_UNENOUGH", level));
    });
}

const NamedWindow named("ActivityVipBuyWindow", opens<ActivityVipBuyWindow>);

}  // namespace korvalt
