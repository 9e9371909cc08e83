#pragma once

#include <array>
#include <cstdint>

#include "base/Module.h"
#include "base/Watcher.h"

namespace pb {
class SseResource;
}

namespace korvalt {

enum class Resource { Food = 1, Wood, Stone, Iron, Gold };
inline constexpr std::array allResources{Resource::Food, Resource::Wood, Resource::Stone, Resource::Iron,
                                         Resource::Gold};

// The player's five resources, which go on growing between two messages.
class ResourceModel : public Watcher {
public:
    struct Store {
        std::int64_t base = 0;  // at the time `since`
        std::int64_t since = 0;
        double speed = 0;       // growth per second
        double baseSpeed = 0;   // the same without bonuses
        std::int64_t full = 0;  // grows no further
        std::int64_t value = 0;
    };

    ResourceModel();

    const Store& operator[](Resource resource) const { return stores_[static_cast<size_t>(resource) - 1]; }
    std::int64_t value(Resource resource) const { return (*this)[resource].value; }

    // The server has sent the resources again.
    Signal<> updated;
    // Some values have changed, by a message or by growing.
    Signal<> grown;

    // Brings the values up to date.
    void grow();
    void restoreOriginal() { stores_ = {}; }

private:
    void apply(const pb::SseResource& message);

    std::array<Store, allResources.size()> stores_;
};

inline constinit Module<ResourceModel> ResourceData;

}  // namespace korvalt
