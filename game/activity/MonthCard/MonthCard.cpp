/*
 * Offers the card for money and, while one runs, the gems of the day. The constructor fills the
 * texts and the price, which stay the same, and refresh() draws what depends on the card. Buying
 * goes through a question to PlatformManager, while taking goes to the model. The days run out by
 * the clock and not by a message, so a timer looks after them.
 */
#include "base/Packages.h"
#include "engine/Button.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/MonthCard/MonthCardModel.h"
#include "net/PlatformManager.h"
#include "state/ChargeData.h"
#include "ui/EffectFactory.h"
#include "ui/Price.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// Sells the month card, and hands out the gems that it brings each day.
class MonthCard : public ActivityWindow {
public:
    MonthCard();

private:
    void refresh() override;

    // The count that refresh() drew last. The timer compares it with the model and redraws only
    // when they differ.
    int shownDays_ = 0;
};

MonthCard::MonthCard() : ActivityWindow(*MonthCardModel, phrase("KV_MC_TITLE"), "yuka") {
    const PayPackage card = MonthCardModel->package();
    const std::string price = priceOf(card);
    text("txtDesc", phrase("KV_MC_DESC", monthCardGems, monthCardDays));
    text("lblDesc1", phrase("KV_MC_DESC1", card.pay.integer("ItemNum0")));
    showPrice(view("btnBuy"), price);
    text("jiangli/Label", phrase("KV_MC_REWARD", monthCardGems));
    // The package and its price are copied together, so the question names the price of the very
    // card that is charged.
    onSafeClick("btnBuy", [this, card, price] {
        ask({"KV_MC_BUY_TIP", price, monthCardDays}, {.ok = [card] { PlatformManager->serverCharge(card); }});
    });
    onClick("btnTake", [] { MonthCardModel->take(); });
    root().everySeen(
        [this] {
            if (MonthCardModel->daysLeft() != shownDays_) refresh();
        },
        1, "days left");
}

void MonthCard::refresh() {
    const bool isBought = MonthCardModel->isBought(), canTake = MonthCardModel->canTake();
    shownDays_ = MonthCardModel->daysLeft();
    text("btnBuy", phrase(isBought ? "KV_MC_BUY_AGAIN" : "KV_MC_BUY_NOW"));
    enable("btnBuy", PlatformManager->checks.free(monthCard));
    // While gems wait to be taken, the buy button steps back to the secondary skin. It isn't
    // disabled by a running card, as another can be bought.
    get<engine::Button>("btnBuy").setSkin(canTake ? "btn_secondary" : "btn_primary");
    show("countdown", isBought);
    text("countdown", phrase("KV_MC_COUNT_DOWN", shownDays_));
    show("jiangli", isBought);
    show("btnTake", canTake);
    showCollected(view("jiangli"), "btnTake", !canTake);
    // Being visible isn't enough: the button also waits for a request that is still under way.
    enable("btnTake", canTake && MonthCardModel->orders.free());
    effect("btnTake", Effect::Reward, canTake);
}

const NamedWindow named("MonthCard", opens<MonthCard>);

}  // namespace korvalt
