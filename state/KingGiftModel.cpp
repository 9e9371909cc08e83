/*
 * Compares the gems used today with the tiers of "KingsGift", flashes while one is ready to take,
 * and sends the orders to load and take.
 */
#include "state/KingGiftModel.h"

#include <algorithm>

#include "base/DBCManager.h"

namespace korvalt {

KingsThanks::KingsThanks() : ToldActivity("KingGiftModel") { thankFor<pb::SseActivityUseGemTake>(); }

bool KingsThanks::isFlash() const {
    for (const Row tier : DBCManager->getAll("KingsGift"))
        if (goal(tier) == Goal::Ready) return true;
    return false;
}

Goal KingsThanks::goal(const Row& tier) const {
    // This comes first, because a tier that was taken still has its price reached.
    if (std::ranges::count(state().take(), tier.integer("Id")) > 0) return Goal::Taken;
    return state().todayuse() >= tier.integer("PayNum") ? Goal::Ready : Goal::Ahead;
}

void KingsThanks::load() const { Transport->Send(pb::SceActivityUseGemLoad()); }

bool KingsThanks::take(int tier) {
    pb::SceActivityUseGemTake request;
    request.set_id(tier);
    return orders.send(request, tier);
}

}  // namespace korvalt
