#include "state/ResourceData.h"

#include <algorithm>
#include <cmath>

#include "base/ServerTimeData.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

constexpr double wireSpeed = 10000;

}  // namespace

ResourceModel::ResourceModel() {
    hold(Transport->on<pb::SseResource>([this](const pb::SseResource& message) { apply(message); }));
}

void ResourceModel::apply(const pb::SseResource& message) {
    for (const auto& entry : message.res()) {
        if (!entry.has_type()) continue;  // one that this client doesn't know
        Store& store = stores_[static_cast<size_t>(entry.type()) - 1];
        store.base = entry.base();
        store.speed = entry.fspeed() / wireSpeed;
        store.baseSpeed = entry.basespeed() / wireSpeed;
        store.full = entry.full();
    }
    updateTime_ = message.update();
    grow();
    updated.emit();
}

void ResourceModel::grow() {
    const double seconds =
        static_cast<double>(std::max<std::int64_t>(0, ServerTimeData->serverNowTimeS() - updateTime_));
    bool changed = false;
    for (Store& store : stores_) {
        std::int64_t value = store.base;
        // What exceeds the capacity, as rewards may, stays.
        if (store.base < store.full)
            value = std::min(store.full,
                             store.base + static_cast<std::int64_t>(std::floor(store.speed * seconds)));
        changed |= std::exchange(store.value, value) != value;
    }
    if (changed) grown.emit();
}

void ResourceModel::restoreOriginal() {
    stores_ = {};
    updateTime_ = 0;
}

}  // namespace korvalt
