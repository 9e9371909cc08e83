/*
 * Translates the number in a cake's row into stores of the city, and builds on that the words for
 * the player and the search for a full store.
 */
#include "game/activity/MoonSupper/midAutumnActivityData.h"

#include <vector>

#include "state/CityRes.h"

namespace korvalt {
namespace {

std::vector<Resource> storesOf(const Row& cake) {
    static const std::vector all{Resource::Wood, Resource::Stone, Resource::Iron, Resource::Food,
                                 Resource::Gold};
    const int style = cake.integer("EffcetResStyle");
    // Style 3 gives all[2], which is iron. Any number outside 1 to 4 stands for all five stores.
    return style >= 1 && style <= 4 ? std::vector{all[static_cast<size_t>(style - 1)]} : all;
}

}  // namespace

std::string MoonSupper::thanks(int cake) const {
    return phrase("KV_mid_atm_taken", served(DBCManager->get("Mooncake", cake)));
}

std::string MoonSupper::served(const Row& cake) {
    const auto stores = storesOf(cake);
    return phrase(stores.size() > 1 ? "KV_mid_atm_allRes"
                                    : cityResOf(static_cast<int>(stores.front()))->name);
}

std::optional<Resource> MoonSupper::fullStore(const Row& cake) {
    // For a cake that fills them all, a single full store is enough to be returned. If several are
    // full, the order of the list decides.
    for (const Resource store : storesOf(cake))
        if (ResourceData->value(store) >= (*ResourceData)[store].full) return store;
    return std::nullopt;
}

}  // namespace korvalt
