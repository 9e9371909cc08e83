#pragma once

#include <array>
#include <map>

#include "base/Table.h"

namespace korvalt {

// The soldiers in one place of an army. They are all of one kind.
struct Troop {
    int soldier = 0, number = 0;
    bool lent = false;  // by the alliance, not from among the player's own
};

// The soldiers of an army that the player puts together, in its six places. Soldiers in a place no longer
// count as free.
class Formation {
public:
    static constexpr int places = 6;

    // Sets how many soldiers of each kind the player has, including those in this army, and how many fit into
    // a place. Soldiers whom he no longer has leave their places.
    void setLimits(std::map<int, int> soldiers, int most);
    int most() const { return most_; }
    // The free soldiers by kind; kinds without any are left out.
    std::map<int, int> free() const;

    // Places count from 1.
    const Troop& at(int place) const { return troops_.at(static_cast<size_t>(place - 1)); }
    void put(int place, const Troop& troop) { troops_.at(static_cast<size_t>(place - 1)) = troop; }
    void clear(int place) { put(place, {}); }
    void clear() { troops_ = {}; }
    // Fills all places anew with the player's strongest soldiers. False when he has none.
    bool fillWithStrongest();

    bool empty() const;
    // How much the soldiers carry home.
    double load() const;

    // Writes all places into a request, also the empty ones.
    template <class Request>
    void writeTo(Request& request) const {
        for (const Troop& troop : troops_) {
            auto& soldiers = *request.add_soilder();
            soldiers.set_index(troop.soldier);
            soldiers.set_num(troop.number);
        }
    }

private:
    std::array<Troop, places> troops_;
    std::map<int, int> soldiers_;
    int most_ = 0;
};

}  // namespace korvalt
