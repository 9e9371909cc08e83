/*
 * Offers two ways to give to one building: Panel_1 takes the resource and Panel_2 takes gems. A
 * tap hands the gift to UnionData, and the watched data then leads back to refresh(), which draws
 * both ways again with the new price and the day's count. The window itself remembers only the
 * prices it showed last. It closes when UnionData reports that the player has left.
 */
#include "game/union/ContributeWindow.h"

#include <string>
#include <utility>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "state/CityRes.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

// Both panels have a button of this name, so it is looked up within its panel and not in the whole
// window.
constexpr const char *rulesButton = "Button", *giveButton = "TextButton_juanxian";

}  // namespace

ContributeWindow::ContributeWindow(UnionModel::Resource resource, int building)
    : Dialog("2ji_lianmeng_juanxian"), resource_(resource), building_(building) {
    closeWith("close");
    get("mangban").onClick([this] { close(); });
    onSafeClick(rulesButton, [] {
        AlertMsg->showExplanation(phrase("KV_UNION_JUANXIAN_PROMPT", UnionModel::giftsADay()),
                                  phrase("KV_UNION_JUANXIAN_TITLEXXX"));
    });
    view("Panel_1").onSafeClick(
        giveButton, [this] { UnionData->give(resource_, false, building_); }, doubleTap);
    // The price is read at the tap and kept with the question. If the player is asked for 30 gems
    // and the price becomes 50 meanwhile, stands turns false, as it does when no more gifts are
    // taken.
    view("Panel_2").onSafeClick(giveButton, [this] {
        const double price = UnionData->gift(resource_).number("GemNum");
        askToPay(*this, {"KV_UNION_GIVE_GEMS", price}, {Currency::Gem, price},
                 {.ok = [this] { UnionData->give(resource_, true, building_); },
                  .stands =
                      [this, price] {
                          return UnionData->takesGift(resource_) &&
                                 UnionData->gift(resource_).number("GemNum") == price;
                      }});
    });
    watch({*UnionData, UnionData->cityChanged, ResourceData->grown, UserData->changed},
          [this] { refresh(); });
    watch(UnionData->left, [this] { close(); });
    refresh();
}

void ContributeWindow::refresh() {
    text("name", phrase("KV_UNION_JUANXIAN_TITLE", phrase(cityResOf(resource_)->name),
                        outOf(UnionData->giftsToday(resource_), UnionModel::giftsADay())));
    showWay(false);
    showWay(true);
}

// Both ways read the same row of gift data and differ only in the columns. costs_ starts at 0, so
// the first price shown counts as a new one unless it is 0 itself.
void ContributeWindow::showWay(bool asGems) {
    const View panel = view(asGems ? "Panel_2" : "Panel_1");
    const ResourceRow& kind = *cityResOf(resource_);
    const Row gift = UnionData->gift(resource_);
    const double cost = gift.number(asGems ? "GemNum" : "ResourceNum");
    const double stock = static_cast<double>(asGems ? UserData->gems() : ResourceData->value(kind.resource));
    panel.icon("ImageView_icon",
               asGems ? IconsConfig::reward(RewardType::Gem) : IconsConfig::resource(kind.icon));
    panel.text("Label _xuqiu", phrase("KV_UNION_JUANXIAN_XUQIU", shortNumber(cost)));
    panel.text("Label _yongyou", phrase("KV_UNION_JUANXIAN_YONGYOU", shortNumber(stock)));
    // A stock that equals the cost is enough, here as for the button below: 50 gems pay for 50, 49
    // don't.
    panel.textColor("Label _yongyou", cost > stock ? "rose700" : "paper700");

    panel.text("Label _keji1",
               phrase("KV_Schedule1", "+" + gift.text(asGems ? "GemProgress" : "ResourceProgress")));
    const std::string reward = asGems ? "GemReward" : "Reward";
    // The rewards end at the first type that isn't above 0. From there on isMore stays false, so
    // later labels are hidden even if their columns are filled.
    bool isMore = true;
    for (int i = 0; i < 3; ++i) {
        // Columns count from 0, but "Label _keji1" already holds the progress. So reward 0 goes to
        // "Label _keji2" and reward 2 to "Label _keji4".
        const std::string place = std::to_string(i), label = "Label _keji" + std::to_string(i + 2);
        const int type = gift.integer(reward + "Type" + place);
        isMore &= type > 0;
        panel.show(label, isMore);
        if (!isMore) continue;
        const RawItem item = Player->getRawItem(rewardType(type), gift.text(reward + "Index" + place));
        panel.text(label, item.name + " +" + gift.text(reward + "Num" + place));
    }
    // The next gift costs more. A tap that was meant for the last one mustn't pay for it.
    if (std::exchange(costs_[asGems], cost) != cost) panel.get(giveButton).comeAnew();
    // An order that is still on its way disables both buttons, so a second gift can't be sent
    // before the first is answered.
    panel.enable(giveButton, cost <= stock && UnionData->takesGift(resource_) &&
                                 UnionData->canRise(building_) && UnionData->orders.free());
}

}  // namespace korvalt
