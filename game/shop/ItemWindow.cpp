/*
 * Shows the shop and the bag as two lists, and turns taps into purchases, uses or recipes.
 * refresh() fills the list of the current tab whenever the storage, the orders or the chosen tab
 * change. Using a chest spans several steps: use() notes it in chests_, the server's answer frees
 * its order, and showOpened() then tells what was inside. Items that would be wasted, or of which
 * there are too few, are stopped with a message before any request goes out.
 */
#include "game/shop/ItemWindow.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "base/ItemId.h"
#include "base/Sound.h"
#include "game/reward/OpenedChest.h"
#include "game/shop/ItemUse.h"
#include "game/shop/Relocation.h"
#include "state/CityData.h"
#include "state/ShopData.h"
#include "state/TechnologyData.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* button = "btnOpt";
constexpr float toldWithin = 0.2f;  // seconds after an answer in which its changes arrive

void showItem(const ListRow& row, const Row& prop, bool isOffer) {
    row.icon("icon", IconsConfig::prop(prop.text("Icon")));
    row.text("name", phrase(prop.text("Name")));
    row.text("desc", phrase(prop.text("Desc")));
    row.text(button, phrase(isOffer ? "KV_BUY" : "KV_USE"));
    row.enable(button, StorageData->orders.free(prop.integer("Id")));
    row.show("count", !isOffer);
}

// The key of the reason why an hourglass would be useless now: there is no work to speed up. Null otherwise.
const char* idleness(const Row& prop) {
    // Items of other types return null at once, so this check holds back hourglasses alone.
    constexpr int hourglass = 25;
    if (prop.integer("type") != hourglass) return nullptr;
    // Param0 names the kind of work: 1 is for buildings, 2 for camps, and every other value falls
    // to research.
    switch (prop.integer("Param0")) {
        case 1:
            return CityData->actions().empty() ? "KV_NOTHING_BUILT" : nullptr;
        case 2:
            return VipData->camps().used == 0 ? "KV_CAMP_EMPTY_TIP.all" : nullptr;
        default:
            return TechnologyData->actions().empty() ? "KV_NOTHING_RESEARCHED" : nullptr;
    }
}

}  // namespace

ItemWindow::ItemWindow()
    : BaseWindow(
          WindowTabs{{phrase("KV_Shop"), phrase("KV_Back_Pack")},
                     {phrase("KV_All"), phrase("KV_Gain"), phrase("KV_TreasureBox"), phrase("KV_Other")}},
          phrase("KV_Goods")) {
    watch(StorageData->changed, [this] { refresh(); });
    // An order that starts or ends changes which buttons are enabled, and its end may also mean
    // that a chest has been opened.
    watch(StorageData->orders.changed, [this] {
        refresh();
        showOpened();
    });
}

void ItemWindow::openAt(Tab tab, int item) {
    const auto kind = static_cast<ItemTab>(DBCManager->get("Prop", item).integer("Tab"));
    // Kinds count from 0 and subtabs from 1, hence the 1 added here and taken off again in
    // refresh(). An item of kind 2 is found on subtab 3.
    const auto& window = open<ItemWindow>({.tab = tab, .subTab = 1 + static_cast<int>(kind)});
    const auto reveal = [item](const auto& list, const auto& items, auto idOf) {
        list.reveal(list.count());  // scrolls to the end first, so that the item comes to the top
        // Rows count from 1 while the search gives an index from 0, so the third item, at index 2,
        // is row 3.
        list.reveal(static_cast<int>(std::ranges::find(items, item, idOf) - items.begin()) + 1);
    };
    if (tab == Shop)
        reveal(window.offers_, ShopData::onSale(kind), [](const Row& offer) { return offer.integer("Id"); });
    else
        reveal(window.held_, StorageData->tab(kind), [](const BagModel::Held& held) { return keyOf(held); });
}

// Runs for one tab at a time and sets up that tab's list alone, so refresh() must touch only the
// list of the current tab.
void ItemWindow::initPage(View page, int tab) {
    if (tab == Shop) {
        offers_ = {addItemsPanel(page, "ui/image/market.png"), "d_wupin", {.stepwise = true}};
    } else {
        held_ = {addItemsPanel(page, "icon/res/Icon_Depot.png"), "d_wupin", {.stepwise = true}};
        held_.whenEmpty(phrase("KV_BAG_EMPTY_TIP"), phrase("KV_BAG_EMPTY_MORE"));
    }
}

void ItemWindow::refresh() {
    const auto kind = static_cast<ItemTab>(subTab() - 1);
    const auto showOffer = [this](ListRow row, const Row& offer) {
        showItem(row, DBCManager->get("Prop", offer.integer("Id")), true);
        showPrice(row.view(button), priceOf(offer));
        // The offer is copied into the handler, because the one passed in may be gone by the time
        // of the tap.
        row.onClick(button, [this, offer] { buy(offer); });
    };
    const auto showHeld = [this](ListRow row, const BagModel::Held& held) {
        showItem(row, held.prop, false);
        row.text("count", phrase("KV_CurrentCount") + std::to_string(held.count));
        // Items whose mode is 1 are shown with their count but can't be used from here.
        row.show(button, held.prop.integer("mode") != 1);
        onUse(row, button, held.prop.integer("Id"), [this, prop = held.prop] { use(prop); });
    };
    if (tab() == Shop)
        offers_.show(ShopData::onSale(kind), showOffer, subTab());
    else
        held_.show(StorageData->tab(kind), showHeld, subTab());
}

void ItemWindow::buy(const Row& offer) {
    const Price price = priceOf(offer);
    // The id alone is kept for the answer, since the player may take his time over the question.
    askToPay(*this, {"KV_BUY_CONFIRM", price.amount, phrase(offer.text("Name")), someOf(price.currency)},
             price, {.ok = [item = offer.integer("Id")] { StorageData->buy(item); }});
}

void ItemWindow::use(const Row& prop) {
    const int item = prop.integer("Id");
    const auto* const recipe = GameDataHalloween::recipe(item);
    // A recipe needs its full number, other items need one. With two of an item whose recipe takes
    // three, the player sees its description and no request is sent.
    if (StorageData->count(item) < (recipe ? recipe->number : 1))
        return AlertMsg->showFloatMsg(phrase("Prop_describe_" + std::to_string(item)));
    if (const char* idle = idleness(prop)) return AlertMsg->showFloatMsg(phrase(idle));
    if (item == ItemId::NewSeal) {
        openWindow("PropChangeName");
    } else if (item == ItemId::BlindMap) {
        Relocate();
    } else if (recipe) {
        StorageData->make(item);
    } else {
        playEffect("sound/queding2.mp3");
        // The chest object is made before the request goes out and asked what it found only after
        // the answer. Making it later could miss the state from before the opening.
        const BagChest chest(prop);
        // A chest is noted only if the request was accepted. Opening the same item again replaces
        // its entry, so there is at most one per item.
        if (StorageData->use(item) && chest.mayHold()) chests_.insert_or_assign(item, chest);
    }
}

// Entries whose order is still under way stay in the map for the next call. The others are removed
// at once, so each opening is told a single time.
void ItemWindow::showOpened() {
    std::erase_if(chests_, [this](const auto& opened) {
        const auto& [item, chest] = opened;
        if (!StorageData->orders.free(item)) return false;
        // The lambda holds its own copy of the chest, because the entry in the map is erased
        // before the delay ends. If nothing was found, no window opens.
        root().after(toldWithin, [chest = chest] {
            if (auto found = chest.found(); !found.empty()) open<OpenedChest>(std::move(found));
        });
        return true;
    });
}

const NamedWindow named("ItemWindow", opens<ItemWindow>);

}  // namespace korvalt
