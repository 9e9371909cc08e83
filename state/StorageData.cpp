#include "state/StorageData.h"

#include "base/DBCManager.h"
#include "net/Transport.h"
#include "protocol/item.pb.h"

namespace korvalt {

BagModel::BagModel() {
    hold(Transport->on<pb::SseProp>([this](const pb::SseProp& message) {
        counts_.clear();
        keep(message.prop());
    }));
    hold(
        Transport->on<pb::SsePropUpdate>([this](const pb::SsePropUpdate& message) { keep(message.prop()); }));
}

void BagModel::keep(const google::protobuf::RepeatedPtrField<pb::SseProp_Prop>& items) {
    for (const auto& item : items) {
        if (item.num() > 0)
            counts_[item.index()] = item.num();
        else
            counts_.erase(item.index());
    }
    changed.emit();
}

int BagModel::count(int item) const {
    const auto found = counts_.find(item);
    return found == counts_.end() ? 0 : found->second;
}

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
    return orders.send(request, item, buy ? [] {} : OnAnswer());  // a bought one never lies in the bag
}

bool BagModel::buy(int item, int number) {
    pb::ScePropBuy request;
    request.set_index(item);
    request.set_num(number);
    request.set_buytype(fromShop);
    return orders.send(request, item);
}

}  // namespace korvalt
