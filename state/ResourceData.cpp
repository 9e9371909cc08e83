/*
 * Keeps the player's resources and works out their amounts between messages. `apply()` stores the
 * amount, time and speed that the server sent, and `grow()` counts each value anew from these. It
 * doesn't add to the last value, so it may run at any time and as often as needed without errors
 * piling up.
 */
#include "state/ResourceData.h"

#include <algorithm>
#include <cmath>

#include "base/ServerTimeData.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

// The server sends speeds in ten-thousandths a second: 3600 means 0.36.
constexpr double wireSpeed = 10000;

}  // namespace

ResourceModel::ResourceModel() {
    hold(Transport->on([this](const pb::SseResource& message) { apply(message); }));
}

void ResourceModel::apply(const pb::SseResource& message) {
    for (const auto& entry : message.res()) {
        if (!entry.has_type()) continue;  // one that this client doesn't know
        Store& store = stores_[static_cast<size_t>(entry.type()) - 1];
        store.base = entry.base();
        // Each store has its own time, since a message may leave out some resources.
        store.since = message.update();
        store.speed = entry.fspeed() / wireSpeed;
        store.baseSpeed = entry.basespeed() / wireSpeed;
        store.full = entry.full();
    }
    // Comes before the signal, so that listeners to `updated` find the new values.
    grow();
    updated.emit();
}

void ResourceModel::grow() {
    const std::int64_t now = ServerTimeData->serverNowTimeS();
    bool changed = false;
    for (Store& store : stores_) {
        std::int64_t value = store.base;
        const auto seconds = static_cast<double>(std::max<std::int64_t>(0, now - store.since));
        // What exceeds the capacity, as rewards may, stays.
        if (store.base < store.full) {
            // Counted in the server's units, since 0.0003 * 10000 is a little less than 3.
            const double grown = std::floor(std::round(store.speed * wireSpeed) * seconds / wireSpeed);
            // Compared as doubles before the cast, so that growth over a very long time can't
            // overflow the integer.
            const auto room = static_cast<double>(store.full - store.base);
            value = grown < room ? store.base + static_cast<std::int64_t>(grown) : store.full;
        }
        changed |= std::exchange(store.value, value) != value;
    }
    if (changed) grown.emit();
}

}  // namespace korvalt
