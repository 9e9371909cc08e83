/*
 * Decides which packages are on sale and which reward comes next. Two server messages fill
 * bought_, firstPay_ and vipReward_, from which onSale(), reward() and canTakeReward() draw their
 * answers. takeReward() first orders the gift for the first payment and afterwards one VIP reward
 * after another; the callback of an order moves vipReward_ on.
 */
#include "state/ChargeData.h"

#include <algorithm>
#include <map>

#include "base/DBCManager.h"
#include "base/Language.h"
#include "base/Packages.h"
#include "base/Strings.h"
#include "net/PlatformManager.h"
#include "net/Transport.h"
#include "protocol/pay.pb.h"
#include "protocol/reward.pb.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/Rewards.h"

namespace korvalt {

PayPackage payPackage(const Row& pay) {
    const int id = pay.integer("Id");
    // A row whose id lies toLimited above a regular one gets the regular id, while pay stays the
    // row itself.
    return {.id = isRegular(id - toLimited) ? id - toLimited : id,
            .pay = pay,
            .itemName = phrase(pay.text("Desc")),
            .itemIcon = "icon/res/" + pay.text("Icon")};
}

std::string priceOf(const PayPackage& package) {
    return PlatformManager->currentPlatform().currency() + std::string(TextArgument(package.pay.number("Price")));
}

std::string getChargeType(const Row& pay) {
    static const std::map<std::string, std::string> types = {
        {"xiaodaibaoshi", "xd"}, {"dadaibaoshi", "dd"}, {"xiaobaoshixiang", "xb"},
        {"dabaoshixiang", "db"}, {"yueka", "yk"},
    };
    std::vector<std::string> pieces = split(pay.text("FenDang"), "_");
    // Makes sure that pieces[1] exists even if the text has no underscore; it is empty then and
    // ends as "cb". The text "x_yueka" gives "yk".
    pieces.resize(2);
    const auto type = types.find(pieces[1]);
    return type == types.end() ? "cb" : type->second;
}

ChargeModel::ChargeModel() {
    hold(Transport->on([this](const pb::SseActivityLimitPay& message) {
        bought_.assign(message.payhistory().begin(), message.payhistory().end());
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseActivityFirstPay& message) {
        // Clamped before the cast, so a status of 5 counts as 2.
        firstPay_ = static_cast<FirstPay>(std::clamp(message.status(), 0, 2));
        vipReward_ = message.rewardid();
        changed.emit();
    }));
}

std::vector<PayPackage> ChargeModel::onSale() const {
    const auto isBought = [this](int id) { return std::ranges::count(bought_, id) > 0; };
    std::vector<PayPackage> packages;
    for (const Row row : DBCManager->getAll("Pay")) {
        const int id = row.integer("Id");
        // A regular row waits for its counterpart at id + toLimited: until that is bought, only
        // the counterpart can be listed, and afterwards the regular one, unless it is bought too.
        if (row.integer("Display") == 0 || isBought(id) || (isRegular(id) && !isBought(id + toLimited)))
            continue;
        packages.push_back(payPackage(row));
    }
    // The dearest come first; equal prices keep the order of the table.
    std::ranges::stable_sort(packages, std::greater(),
                             [](const PayPackage& package) { return package.pay.number("Price"); });
    return packages;
}

Row ChargeModel::reward() const {
    return firstPay_ == FirstPay::RewardTaken ? DBCManager->get("PayRewards", vipReward_)
                                              : DBCManager->getAll("PayRewards")[0];
}

int ChargeModel::rewardLevel() const {
    // The id counts up from vipRewards: vipRewards + 3 belongs to VIP level 3, which
    // canTakeReward() compares with the player's own.
    return firstPay_ == FirstPay::RewardTaken && reward() ? vipReward_ - vipRewards : 0;
}

bool ChargeModel::canTakeReward() const {
    return firstPay_ == FirstPay::RewardReady ||
           (firstPay_ == FirstPay::RewardTaken && reward() && rewardLevel() <= VipData->level());
}

void ChargeModel::takeReward() {
    if (firstPay_ == FirstPay::RewardTaken) return takeVipReward();
    orders.send(pb::SceActivityFirstPayTake(), 0, [this] {
        firstPay_ = FirstPay::RewardTaken;
        vipReward_ = std::max(vipReward_, vipRewards + 1);
        changed.emit();
        AlertMsg->showDialog("KV_FRISTPAY_DAILY_REWARD_SUCCESSFUL");
    });
}

// The reward of the next VIP level follows.
void ChargeModel::takeVipReward() {
    pb::SceActivityVipRewardTake request;
    request.set_rewardid(vipReward_);
    orders.send(request, 0, [this, next = vipReward_ + 1] {
        // `next` was fixed when the order was sent. If a server message has moved vipReward_ on in
        // the meantime, the maximum keeps it from stepping twice or falling back.
        vipReward_ = std::max(vipReward_, next);
        changed.emit();
        thank();
    });
}

void ChargeModel::restoreOriginal() {
    bought_.clear();
    firstPay_ = FirstPay::NothingBought;
    vipReward_ = 0;
}

}  // namespace korvalt
