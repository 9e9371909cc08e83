/*
 * Builds the two pages that barracks and forge share: one to choose a kind and a number, one for
 * the orders under way. The derived class answers what is open, needed and allowed, and sends the
 * order; this code draws the answers and reacts to taps. Changes of soldiers or city redraw both
 * pages, and an order that went out moves the player on to the second of them.
 */
#include "game/army/SoldierWindow.h"

#include "base/Format.h"
#include "base/Language.h"
#include "game/army/Soldiers.h"
#include "game/building/RequirementList.h"
#include "state/ResourceData.h"
#include "ui/HowMany.h"

namespace korvalt {
namespace {

constexpr const char *orderButton = "anniu2", *toggle = "toggleBtn";

}  // namespace

SoldierWindow::SoldierWindow(Building place, Words words, int firstTab)
    : BuildingWindow(place, {phrase(words.make), phrase(words.orders)}, firstTab),
      place_(place),
      words_(words) {
    const auto refresh = [this] {
        kinds_.refresh();
        showOrders();
    };
    watch(*SoilderData, refresh);
    watch(CityData->changed, refresh);
    // Grown resources change only what he can pay, so the orders are left as they are.
    watch(ResourceData->grown, [this] { kinds_.refresh(); });
}

void SoldierWindow::initPage(View page, int tab) {
    switch (tab) {
        case Make:
            kinds_ = {addItemsPanel(page, picture()), "d_xunlian_bingying"};
            return showKinds();
        case Orders:
            orders_ = {addItemsPanel(page, picture()), "d_xunlian_duilie"};
            orders_.leadsBy("speedUpBtn");
            return showOrders();
        default:
            BuildingWindow::initPage(page, tab);
    }
}

void SoldierWindow::showKinds() {
    kinds_.opens(toggle, "x_bingyingtiejiangpu", [this](ListRow part, const Row& soldier) {
        showWorth(part, soldier);
        part.text(orderButton, phrase(words_.make));
        const RequirementList costs(part, RequirementRows::Lines);
        // Time, costs and button are set together, so they belong to the same number. A request
        // still on its way for this building keeps the button off even if all needs are met.
        const auto showCosts = [this, part, costs, soldier](int number) {
            part.text("time", durationText(seconds(soldier, number)));
            part.centre(orderButton);
            const bool met = costs.show(needs(soldier, number));
            part.enable(orderButton, met && SoilderData->orders.free(idOf(place_)));
        };
        const HowMany howMany(part, most(soldier), showCosts);
        howMany.choose(usualNumber());
        // Captures copies, because the locals of this call are gone when he taps.
        part.onClick(orderButton, [=, this] {
            const Queue queue = place_ == Building::Forge      ? Queue::Forge
                                : place_ == Building::Barrack2 ? Queue::Barrack2
                                                               : Queue::Barrack;
            // The free queue is checked first. If that or order says no, the part stays open with
            // his number.
            if (!VipData->requireFreeQueue(queue) || !order(soldier, howMany.number())) return;
            kinds_.close();
            changeTabWithIndex(Orders);
        });
        // Brings an open part up to date. The limit comes first, so that the costs are counted for
        // a number within it: 30 chosen with 12 left becomes 12.
        return [=, this] {
            howMany.setLimit(most(soldier));
            showCosts(howMany.number());
        };
    });
    kinds_.show(kinds(), [this](ListRow row, const Row& soldier) {
        const std::string closed = closedBecause(soldier);
        showSoldier(row, soldier);
        row.text("count",
                 phrase("KV_FREE_SOLDIERS") + std::to_string(SoilderData->idle(soldier.integer("Id"))));
        row.text("info", closed);
        row.text("time", durationText(seconds(soldier, 1)));
        row.show("locked", !closed.empty());
        row.show("open", closed.empty());
        row.show(toggle, closed.empty());
        row.enable(toggle, closed.empty());
    });
}

void SoldierWindow::showOrders() {
    const bool onItsWay = !SoilderData->orders.free(idOf(place_));
    // No message while a request is on its way, as the list may be about to fill.
    orders_.whenEmpty(onItsWay ? "" : phrase(words_.nobody));
    const auto& actions = SoilderData->actions(place_);
    orders_.show({actions.begin(), actions.end()},
                 [this](ListRow row, const SoldierAction& order) { showOrder(row, order, place_); });
}

}  // namespace korvalt
