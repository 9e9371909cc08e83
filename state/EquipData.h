#pragma once

#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "state/Equipment.h"

namespace pb {
class SseEquipment;
}

namespace korvalt {

// The player's equipment. The bag shows only so many pieces of each quality.
class EquipmentModel : public Watcher {
public:
    EquipmentModel();

    // Null when the bag doesn't hold it.
    const Equipment* find(int id) const;
    int capacity() const { return capacity_; }
    // How many there are of a quality, also those that the bag has no room to show.
    int total(int quality) const;
    // Those that it shows: the best kind first, then the highest level.
    std::vector<Equipment> shown(int quality) const;
    // Of all qualities; to choose what to feed to another, the worst kind first.
    enum class Order { BestFirst, WorstFirst };
    std::vector<Equipment> shown(Order order = Order::BestFirst) const;
    // The strongest that the general may wear on so many places, by id.
    std::vector<int> bestSet(int generalId, int places) const;

    void putOn(int generalId, int place, int equipment);
    void putOn(int generalId, const std::vector<int>& set);
    void takeOff(int generalId, int equipment);
    void enhance(int equipment, const std::vector<int>& fed);
    void buyCapacity();

    // "equip_update"
    Signal<> changed;

    void restoreOriginal();

private:
    void load(const pb::SseEquipment& message);

    std::vector<Equipment> all_;  // by id
    int capacity_ = 0;
};

inline constinit Module<EquipmentModel> EquipData;

}  // namespace korvalt
