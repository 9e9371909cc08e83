/*
 * Fills a window with three tabs on the city's resources, boosts and buildings, and lets the
 * player use items and order upgrades from its rows. initPage() makes the list of a page; after
 * that, news from the watched data or the choice of a tab leads to refresh(), which fills only the
 * open tab's list, straight from the global data. The one thing kept between refreshes is the
 * building just ordered, which followUpgrade() scrolls to once its work is in the city's data.
 */
#include "game/city/CityInfoWindow.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <string>
#include <utility>
#include <vector>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/building/BuildingInfoWindow.h"
#include "game/building/Work.h"
#include "game/shop/ItemUse.h"
#include "state/BuffData.h"
#include "state/VipData.h"
#include "ui/Countdown.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* toggle = "toggleBtn";

// A boost that isn't running counts as one that ended at 0, so its panel is hidden like that of a
// boost that has run out.
void showTimeLeft(const View& panel, BuffType boost) {
    const Buff* buff = BuffData->find(boost);
    showUntil(panel, "textField", buff ? buff->expires : 0);
}

// The cheapest first.
std::vector<ShopData::Offer> itemsThatBring(const ResourceRow& resource) {
    std::vector<ShopData::Offer> items = ShopData::itemsOfType(resource.pType);
    // Items of the same price stay in the order in which ShopData gives them.
    std::ranges::stable_sort(items, {},
                             [](const ShopData::Offer& item) { return item.shop.number("Price"); });
    return items;
}

void showResource(const ListRow& row, const ResourceRow& resource) {
    const ResourceModel::Store& store = (*ResourceData)[resource.resource];
    const Buff* boost = BuffData->find(resource.boost);
    // Both speeds are turned into hourly yields before the subtraction, so that the two numbers in
    // the row add up to the whole yield: 23.7K and +13.3K make 37K.
    const auto perHourAlone = perHour(store.baseSpeed), added = perHour(store.speed) - perHourAlone;
    const auto value = static_cast<double>(store.value), full = static_cast<double>(store.full);
    row.icon("icon", IconsConfig::resource(resource.icon));
    row.text("name", phrase(resource.name));
    // Only a store that fills by itself can rest. One with a base speed of 0 shows its yield of 0
    // even when it is full.
    const bool rests = perHourAlone > 0 && value >= full;
    row.text("chanliang/textField",
             rests ? phrase("KV_Yield_None")
                   : phrase("KV_Yield_Per_Hour", shortNumber(static_cast<double>(perHourAlone))));
    row.text("chanliang/txtAdded", added > 0 && !rests ? "+" + shortNumber(static_cast<double>(added)) : "");
    row.view("chanliang").placeBehind("textField", "txtAdded");
    row.text("capacity/textField", shortNumber(value) + "/" + shortNumber(full));
    // A store may hold more than its limit, so the bar stops at 1; a limit of 0 gives an empty bar
    // instead of a division by zero.
    row.progress("capacity/progressBar", full > 0 ? std::min(1., value / full) : 0);
    if (boost) row.text("chanliang_raise/textField", "+" + std::to_string(boost->effect) + "%");
    showTimeLeft(row.view("shijian"), resource.boost);
    const bool opens = !itemsThatBring(resource).empty();
    row.show(toggle, opens);
    row.enable(toggle, opens);
}

void showBoost(const ListRow& row, const ShopData::Offer& item) {
    row.icon("icon", IconsConfig::prop(item.prop.text("Icon")));
    row.text("name", phrase(item.prop.text("Name")));
    row.text("buffDesc", phrase(item.prop.text("Desc")));
    // Param0 is the type of the boost that the item brings. The time left belongs to that boost,
    // not to the item, so two items for the same boost show the same countdown.
    showTimeLeft(row.view("shijian"), static_cast<BuffType>(item.prop.integer("Param0")));
    showUse(row, item, {.button = "btnOpt"});
}

// Buildings in work come first: the castle, then those that take longest.
std::vector<Construction> buildings() {
    std::vector<Construction> list = CityData->built();
    // Pairs are compared from the greatest down: first whether this is the castle at work, then
    // when the work ends, with -1 for idle buildings. A castle with 100 seconds to go thus stands
    // before a farm with 9000, and idle buildings, an idle castle too, keep their order at the
    // end.
    std::ranges::stable_sort(list, std::greater(), [](const Construction& building) {
        const TimedAction* work = CityData->actions().find(building.id);
        return std::pair(work && building.type == Building::Castle, work ? work->time : -1);
    });
    return list;
}

}  // namespace

CityInfoWindow::CityInfoWindow()
    : BaseWindow(WindowTabs{{phrase("KV_Resource"), phrase("KV_State"), phrase("KV_Buildings")}},
                 phrase("KV_City")) {
    const auto news = [this] { refresh(); };
    // One handler serves all sources because the tabs mix them: a resource's row alone shows its
    // store, its boost and the items that bring more of it.
    watch({ResourceData->updated, ResourceData->grown, BuffData->changed, *StorageData, *CityData}, news);
}

void CityInfoWindow::initPage(View page, int tab) {
    const char* picture = tab == Resources   ? "icon/res/Icon_Farm.png"
                          : tab == Buildings ? "icon/res/Icon_Castle.png"
                                             : "";
    const View place = addItemsPanel(page, picture);
    if (tab == Resources) {
        resources_ = {place, "d_ziyuan_chengshi"};
        resources_.opens(toggle, "x_ziyuan_chengshi", [](ListRow part, const ResourceRow& resource) {
            const List<ShopData::Offer> items(part.view("items"), "xiala_chengshi_1", {.gap = 0});
            // Runs after initPage() has returned, so it holds copies of the list and the resource.
            // It asks for the items anew each time.
            return [=] {
                items.show(itemsThatBring(resource), [](ListRow row, const ShopData::Offer& item) {
                    row.icon("icon", IconsConfig::prop(item.prop.text("Icon"), IconsConfig::Size::Small));
                    row.text("wenzi", phrase(item.prop.text("Name")));
                    row.text("shuoming", phrase(item.prop.text("Desc")));
                    showUse(row, item);
                });
            };
        });
    } else if (tab == Boosts) {
        boosts_ = {place, "d_zhuangtai_chengshi"};
    } else {
        // showBuilding() asks the same question to choose which parts it fills. The two must
        // agree, or it would look for parts that the row's layout doesn't have.
        const auto layout = [](const Construction& building) {
            return CityData->actions().find(building.id) ? "d_xunlian_duilie" : "d_jianzhu_chengshi";
        };
        buildings_ = {place, layout, {.moves = true}};
        buildings_.leadsBy("speedUpBtn");
    }
}

void CityInfoWindow::refresh() {
    if (tab() == Resources) resources_.show({std::begin(cityRes), std::end(cityRes)}, showResource);
    if (tab() == Boosts) boosts_.show(ShopData::buffItems(), showBoost);
    if (tab() == Buildings) {
        buildings_.show(buildings(),
                        [this](ListRow row, const auto& building) { showBuilding(row, building); });
        // Comes after show(), because it scrolls to a row of the list as it now stands.
        followUpgrade();
    }
}

// A building that was just ordered moves to the top of the list, where the player may not see it; so the list
// scrolls there.
void CityInfoWindow::followUpgrade() {
    if (CityData->actions().find(followed_)) {
        const auto list = buildings();
        const auto place = std::ranges::find(list, followed_, &Construction::id);
        // Rows count from 1, so the building at index 0 is row 1.
        buildings_.reveal(static_cast<int>(place - list.begin()) + 1, 0.3f);
    } else if (!CityData->orders.free(followed_)) {
        return;  // the server hasn't answered yet
    }
    followed_ = 0;
}

void CityInfoWindow::showBuilding(ListRow row, const Construction& building) {
    // The handlers run long after this call, so they keep the number and ask CityData for the
    // building's state at the time of the tap.
    const int id = building.id;
    const bool top = CityData->isTopLevel(id);
    row.icon("icon", IconsConfig::building(nameOf(building.type), IconsConfig::Size::Small));
    row.text("name", titleOf(building.type));
    row.onClick("btnDetail", [id] { BuildingInfoWindow::alert(CityData->nextLevel(id)); });
    if (CityData->actions().find(id)) {
        row.text("count", levelStep(building.level));
        row.placeBehind("name", "count");
        showWork(row, upgradeOf(id));
        return;
    }

    row.text("Label_dengji", levelText(building.level));
    row.text("time/textField", durationText(CityData->upgradeTime(id)));
    row.show("txtTopLevel", top);
    for (const char* part : {"time", "buildBtn", "btnDetail"}) row.show(part, !top);
    // When it is grey, a tap still tells what the player lacks.
    row.enable("buildBtn", CityData->orders.free(id));
    // The button is disabled only while an order for the building waits for its answer. Unmet
    // needs merely take its brightness, so that it can still be tapped.
    row.get("buildBtn").setBright(CityData->canUpgrade(id) && CityData->orders.free(id));
    row.onClick("buildBtn", [this, id] {
        if (!CityData->canUpgrade(id)) return BuildingInfoWindow::alert(CityData->nextLevel(id));
        if (!VipData->requireFreeQueue(Queue::Build)) return;
        // Noted before the order goes out, so that a refresh during upgrade() already finds it.
        followed_ = id;
        CityData->upgrade(id);
    });
}

// Nothing here uses this object; its constructor, run at the program's start, ties the name to the
// function that opens the window.
const NamedWindow named("CityInfoWindow", opens<CityInfoWindow>);

}  // namespace korvalt
