#pragma once

#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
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
    // The pieces that the bag shows: the best kind first, then the highest level.
    std::vector<Equipment> shown(int quality) const;
    // The same for all qualities. WorstFirst helps to choose what to feed to another piece.
    enum class Order { BestFirst, WorstFirst };
    std::vector<Equipment> shown(Order order = Order::BestFirst) const;
    // The ids of the strongest pieces that the general may wear in so many places.
    std::vector<int> bestSet(int generalId, int places) const;

    bool putOn(int generalId, int place, int equipment);
    bool putOn(int generalId, const std::vector<int>& set);
    bool takeOff(int generalId, int equipment);
    bool enhance(int equipment, const std::vector<int>& fed);
    bool buyCapacity();
    // Called when generals have left. What they wore is free again.
    void takeOffAll(const std::vector<int>& generals);
    // Called when the player has paid for a time-limited piece.
    void activate(int equipment);

    // Pieces have come, gone or changed.
    Signal<> changed;

    // Keys are the ids of pieces that are put on or taken off; 0 is for orders about several pieces or the
    // bag's size.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseEquipment& message);

    std::vector<Equipment> all_;  // by id
    int capacity_ = 0;
};

inline constinit Module<EquipmentModel> EquipData;

}  // namespace korvalt
