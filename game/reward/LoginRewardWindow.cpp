/*
 * Offers the daily chests under one tab, and the rewards for logging in and for paying under the
 * other. The buttons only send orders through DailyData and ChargeData; what follows comes back as
 * signals, which redraw the rows, announce a login reward or show the prize of a chest. refresh()
 * always redraws everything from the current state, so the rows keep no state of their own and
 * their handlers are set anew each time.
 */
#include "game/reward/LoginRewardWindow.h"

#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "base/Sound.h"
#include "game/reward/ChestPreview.h"
#include "game/reward/OpenedChest.h"
#include "host/Log.h"
#include "state/ChargeData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/EffectFactory.h"
#include "ui/Price.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

namespace {

void openChest(const DailyChest& chest) {
    DailyData->open(chest);
    playEffect("sound/queding2.mp3");
}

void celebrate(int prize) {
    // The prize is a row number of "Dailylottery". One that this table lacks only leaves a warning
    // in the log, and no dialog opens.
    if (const Row row = DBCManager->get("Dailylottery", prize))
        open<OpenedChest>(std::vector{rewardsOf(row).front()});
    else
        host::warn("The prize ", prize, " of a chest is unknown, it isn't shown");
}

}  // namespace

// Begins with the days if a login or payment reward can be taken there, otherwise with the chests.
LoginRewardWindow::LoginRewardWindow()
    : BaseWindow({.captions = {phrase("KV_PERDAY_AWARD"), phrase("KV_LOGIN_AWARD")},
                  .first = DailyData->canGetLoginReward() || ChargeData->canTakeReward() ? Days : Chests},
                 phrase("KV_LOGIN_REWARD")) {
    watch({*DailyData, *ChargeData, VipData->changed, UserData->changed}, [this] { refresh(); });
    watch(DailyData->given, [this] {
        constexpr float moment = 0.6f;
        root().after(moment, [] { AlertMsg->showDialog("KV_GET_DAILY_REWARD_SUCCESSFUL"); });
    });
    watch(DailyData->opened, celebrate);
}

void LoginRewardWindow::initPage(View page, int tab) {
    if (tab == Chests) {
        chests_ = {page.fillWith("haoli_choujiang").view("itemsPanel"), "DailyLoginItem"};
        chests_.leadsBy("btnDraw");
    } else {
        page.fillWith("haoli_denglu");
        days_ = {page.view("ScrollView"), "haoli_denglu_0"};
        payReward_ = page.view("topPanel");
    }
    // Comes before reveal(), which needs the rows to be there.
    refresh();
    if (tab == Days) days_.reveal(DailyData->daysInARow());
}

void LoginRewardWindow::refresh() {
    refreshChests();
    refreshDays();
    // The panel is set only when the page of the days has been built, while a signal may come
    // earlier.
    if (payReward_) refreshPayReward();
}

void LoginRewardWindow::refreshChests() {
    chests_.show({dailyChests.begin(), dailyChests.end()}, [](ListRow row, const DailyChest& chest) {
        const auto left = DailyData->left(chest);
        // No value in left means that there is no limit to count down. Such a chest is open and
        // shows no number; with 3 left it is open and shows 3, and with 0 it shows 0 and is
        // closed.
        const bool isOpen = left != 0, isTooEarly = UserData->level() < chest.level;
        row.text("name", phrase(chest.name));
        showPreviews(row, chest);
        row.show("count", left || isTooEarly);
        row.text("count", isTooEarly ? phrase("KV_DAILY_FROM_LEVEL", chest.level)
                                     : phrase("KV_DAILY_COUNT", left.value_or(0)));
        showPrice(row.view("btnDraw"),
                  chest.price > 0 ? std::optional(Price{Currency::Gem, static_cast<double>(chest.price)})
                                  : std::nullopt);
        // A level that is too low doesn't disable the button, so that a tap can tell which level
        // is needed. While an order for this chest is under way the button is off.
        row.enable("btnDraw", isOpen && DailyData->orders.free(chest.id));
        // Only chests that cost nothing draw attention to themselves.
        row.effect("btnDraw", Effect::Reward, isOpen && chest.price == 0);
        // The level is checked first, so nobody is asked to pay for a chest that he can't open
        // yet. A free one opens at once, and one with a price only after the player has agreed.
        row.onClick("btnDraw", [row, chest] {
            if (UserData->level() < chest.level)
                AlertMsg->showDialog({"KV_DAILY_NEEDNUM", chest.level});
            else if (chest.price == 0)
                openChest(chest);
            else
                askToPay(row, {"KV_DAILY_PAY", chest.price, phrase(chest.name)},
                         {Currency::Gem, static_cast<double>(chest.price)},
                         {.ok = [chest] { openChest(chest); }});
        });
    });
}

void LoginRewardWindow::refreshDays() {
    days_.show(DBCManager->getAll("LoginRewards"), [](ListRow row, const Row& gift) {
        const int today = DailyData->daysInARow();
        // Past days are looked up by how long ago they were: on day 5, row 3 asks for 2 days back.
        // Today's reward counts as taken once it can't be got any more, and later days never do.
        const bool isToday = row.number == today, isOpen = DailyData->canGetLoginReward(),
                   isPast = row.number < today,
                   isTaken = isPast ? DailyData->tookLoginReward(today - row.number) : isToday && !isOpen;
        row.text("lianxudenglu", phrase("KV_LOGN_DAY", row.number));
        showRewards(row, rewardsOf(gift));
        row.show("btnGetReward", isToday);
        row.text("btnGetReward", phrase("KV_Goal_Take"));
        showCollected(row, "btnGetReward", isTaken);
        row.enable("btnGetReward", isOpen && DailyData->orders.free(pb::SceTakeLottery::DailyLogin));
        row.effect("btnGetReward", Effect::Reward, isToday && isOpen);
        row.onClick("btnGetReward", [] {
            DailyData->takeLoginReward();
            playEffect("sound/5.mp3");
        });
        // Marks a past day whose reward was missed, and the next day as soon as today's is taken.
        // On day 5, row 4 may thus say that it is over, and row 6 that it comes tomorrow.
        row.show("mingtian", (isPast && !isTaken) || (!isOpen && row.number == today + 1));
        row.text("mingtian", phrase(isPast ? "KV_PAST_TASK" : "KV_TOMORROW_TASK"));
    });
}

void LoginRewardWindow::refreshPayReward() {
    const int level = ChargeData->rewardLevel();
    const bool isReady = ChargeData->canTakeReward();
    // Without a reward the text says that all have been taken; otherwise a level above 0 names the
    // VIP level it belongs to, and 0 means the one for the first payment.
    payReward_.text("lianxudenglu", ChargeData->reward() ? level > 0 ? phrase("KV_VIP_REWARD", level)
                                                                     : phrase("KV_FRISTPAY_DAILY_REWARD")
                                                         : phrase("KV_VIP_REWARD_ALL"));
    if (!ChargeData->reward()) {
        Widget& alone = payReward_.get("lianxudenglu");
        // Only the text is left in this case, so it moves to the middle of the panel's height and
        // keeps its x.
        alone.setPosition({alone.position().x, payReward_.root().size().height / 2});
    }
    showRewards(payReward_, rewardsOf(ChargeData->reward()));
    payReward_.show("btnGetReward", isReady);
    payReward_.enable("btnGetReward", ChargeData->orders.free());
    payReward_.effect("btnGetReward", Effect::Reward, isReady);
    payReward_.onClick("btnGetReward", [] { ChargeData->takeReward(); });
    // Never visible together with btnGetReward, and hidden as well when there is no reward to
    // charge for.
    payReward_.show("btnCharge", !isReady && ChargeData->reward());
    payReward_.onSafeClick("btnCharge", [this, level] {
        // A reward of a VIP level is explained first, and the shop opens only if the player
        // agrees; for the first payment it opens directly.
        if (level > 0)
            ask({"KV_VIP_REWARD_ALERT", level}, {.ok = [] { openWindow("ChargeWindow"); }});
        else
            openWindow("ChargeWindow");
    });
}

const NamedWindow named("LoginRewardWindow", opens<LoginRewardWindow>);

}  // namespace korvalt
