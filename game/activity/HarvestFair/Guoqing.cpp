/*
 * Draws the fair's window and sends its two requests, one for the free gift and one for the paid
 * bargain. The constructor fills what stays the same while the window is open, and refresh()
 * redraws what depends on the model's state. Both clicks end in Guoqingmodel->take(), whose answer
 * changes that state, and the state then decides between today's row and tomorrow's.
 */
#include <string>

#include "game/activity/ActivityWindow.h"
#include "game/activity/HarvestFair/Guoqingmodel.h"
#include "ui/Player.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// The fair: today's gift and today's bargain, or tomorrow's bargain once today's is bought.
class Guoqing : public ActivityWindow {
public:
    Guoqing();

private:
    void refresh() override;
    void showGift();
    void showBargain();
};

using Take = HarvestFair::Take;

Guoqing::Guoqing() : ActivityWindow(*Guoqingmodel, "huodong_guoqing") {
    text("Label_Clone", daysOf(ActivityId::HarvestFair));
    flow("welcome");
    text("vip", phrase("KV_Guoqing_vip", HarvestFair::vipOfBargains));
    showRewards(view("gift"), rewardsOf(HarvestFair::freeGift()), "Label");
    onClick("rewardButton", [] { Guoqingmodel->take(Take::FREE); });
    onClick("BuyButton", [this] {
        // The price is read at the click, because the bargain moves on with the fair's day. The
        // question and the charge use the same number.
        const double price = Guoqingmodel->bargain(0).number("Price");
        askToPay(*this, {"KV_Guoqing_Pay", price}, {Currency::Gem, price},
                 {.ok = [] { Guoqingmodel->take(Take::VIP); }});
    });
}

void Guoqing::refresh() {
    showGift();
    showBargain();
}

// Once the gift is taken, the button gives way to the label for tomorrow, or to the collected mark
// if bargain(1) finds no row.
void Guoqing::showGift() {
    const bool waits = Guoqingmodel->state().cantakefreegift();
    show("rewardButton", waits);
    enable("rewardButton", Guoqingmodel->orders.free(Take::FREE));
    const Row another = Guoqingmodel->bargain(1);
    show("tomorrowLabel", !waits && another);
    showCollected(*this, "rewardButton", !waits && !another);
}

void Guoqing::showBargain() {
    const auto& fair = Guoqingmodel->state();
    const Row today = Guoqingmodel->bargain(0), tomorrow = Guoqingmodel->bargain(1);
    const bool waits = fair.cantakevipgift();
    // Before the purchase this is today's row. After it, tomorrow's row is shown but can't be
    // bought yet, as waits is false. If there is no tomorrow, today's row stays and the button
    // says that it is bought.
    const Row bargain = waits || !tomorrow ? today : tomorrow;
    text("BuyButton", phrase(waits ? "KV_Buy_Today" : tomorrow ? "KV_Buy_Tomorrow" : "KV_Groupon_Bought"));
    enable("BuyButton",
           waits && Player->vipLevel() >= HarvestFair::vipOfBargains && Guoqingmodel->orders.free(Take::VIP));

    const auto rewards = rewardsOf(bargain);
    showRewards(view("bargain"), rewards, "Label");
    // Without this check rewards[0] would read past the end of an empty list.
    if (!rewards.empty())
        text("Label0", Player->getRawItem(rewards[0].type, rewards[0].index).name + " x" +
                           std::to_string(bargain.integer("ItemNum0")));
    text("xianjia_0", phrase("KV_Charge_Item_GetGem", bargain.integer("Price")));
    text("yuanjia_0", phrase("KV_Charge_Item_GetGem", bargain.integer("TruePrice")));
    text("shouchu_2", std::to_string(fair.sellcnt()));
    flow("sold", 6);
}

const NamedWindow named("Guoqing", opens<Guoqing>);

}  // namespace korvalt
