/*
 * Keeps the player's items as the server tells them: a full list replaces the counts, an update
 * only changes the items it names. Orders that use or buy write the expected count themselves once
 * granted, unless a message has changed it in the meantime.
 */
#include "state/StorageData.h"

#include "base/DBCManager.h"
#include "net/Transport.h"
#include "protocol/halloween.pb.h"
#include "protocol/item.pb.h"

namespace korvalt {

BagModel::BagModel() {
    hold(Transport->on([this](const pb::SseProp& message) {
        counts_.clear();
        keep(message.prop());
    }));
    hold(Transport->on([this](const pb::SsePropUpdate& message) { keep(message.prop()); }));
}

void BagModel::keep(const google::protobuf::RepeatedPtrField<pb::SseProp_Prop>& items) {
    for (const auto& item : items) keep(item.index(), item.num());
    changed.emit();
}

// Only counts above 0 are stored, so the bag never lists an item that has run out.
void BagModel::keep(int item, int number) {
    if (number > 0)
        counts_[item] = number;
    else
        counts_.erase(item);
}

int BagModel::count(int item) const {
    const auto found = counts_.find(item);
    return found == counts_.end() ? 0 : found->second;
}

// Items come in ascending order of id, as the map keeps them. Ids without a row in "Prop" are left
// out.
std::vector<BagModel::Held> BagModel::tab(ItemTab tab) const {
    std::vector<Held> list;
    for (const auto& [item, count] : counts_) {
        const Row prop = DBCManager->get("Prop", item);
        const bool onOwnTab = prop.integer("Station") == 1 && prop.integer("Tab") == static_cast<int>(tab);
        if (prop && (tab == ItemTab::All || onOwnTab)) list.push_back({prop, count});
    }
    return list;
}

bool BagModel::use(int item, bool buy) {
    pb::ScePropUse request;
    request.set_index(item);
    request.set_buy(buy);
    const int held = count(item), left = buy ? held : held - 1;  // a bought item is used at once
    return orders.send(request, item, [=, this] {
        // Another count than at sending means that the server has told the new one already; taking
        // one off again would count the use twice.
        if (count(item) == held) keep(item, left);
        changed.emit();
        used.emit(item);
    });
}

bool BagModel::make(int item) {
    return orders.send(&pb::SceActivityHalloweenMake::set_index, item, [this, item] { made.emit(item); });
}

bool BagModel::buy(int item, int number) {
    pb::ScePropBuy request;
    request.set_index(item);
    request.set_num(number);
    request.set_buytype(fromShop);
    // With 2 held and 5 bought this stores 7, but leaves a 7 that the server has sent alone.
    return orders.send(request, item, [=, this, held = count(item)] {
        if (count(item) == held) keep(item, held + number);
        changed.emit();
    });
}

}  // namespace korvalt
