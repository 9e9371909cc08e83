/*
 * Tells which stores a cake of the moon supper fills, whether one was taken, and takes it.
 * served() and fullStore() both build on storesOf(). take() only sends the order; the handler in
 * the constructor shows the message once an answer with result 0 comes.
 */
#include "state/midAutumnActivityData.h"

#include <algorithm>
#include <vector>

#include "base/DBCManager.h"
#include "state/CityRes.h"

namespace korvalt {
namespace {

constexpr int beforeFirst = 10'000;  // the cake of the first day is 10001

std::vector<Resource> storesOf(const Row& cake) {
    static const std::vector all{Resource::Wood, Resource::Stone, Resource::Iron, Resource::Food,
                                 Resource::Gold};
    const int style = cake.integer("EffcetResStyle");
    // Style 2 gives only stone. Any style outside 1 to 4 gives all five stores, and gold is filled
    // only that way.
    return style >= 1 && style <= 4 ? std::vector{all[static_cast<size_t>(style - 1)]} : all;
}

}  // namespace

MoonSupper::MoonSupper() : ToldActivity("midAutumnActivityData") {
    hold(Transport->on<pb::SseActivityMidAutumnTake>([](const pb::SseActivityMidAutumnTake& answer) {
        const Row cake = DBCManager->get("Mooncake", answer.id());
        if (answer.result() == 0) AlertMsg->showFloatMsg(text("KV_mid_atm_taken", served(cake)));
    }));
}

// Takes are listed by cake: day 3 is looked up as 10003.
bool MoonSupper::isTaken(int day) const { return std::ranges::count(state().takes(), beforeFirst + day) > 0; }

std::string MoonSupper::served(const Row& cake) {
    const auto stores = storesOf(cake);
    return text(stores.size() > 1 ? "KV_mid_atm_allRes" : cityResOf(static_cast<int>(stores.front()))->name);
}

std::optional<Resource> MoonSupper::fullStore(const Row& cake) {
    // For a cake that fills all stores, a single full one is enough.
    for (const Resource store : storesOf(cake))
        if (ResourceData->value(store) >= (*ResourceData)[store].full) return store;
    return std::nullopt;
}

void MoonSupper::load() const { Transport->Send(pb::SceActivityMidAutumn()); }

bool MoonSupper::take(int cake) {
    pb::SceActivityMidAutumnTake request;
    request.set_id(cake);
    return orders.send(request, cake);
}

}  // namespace korvalt
