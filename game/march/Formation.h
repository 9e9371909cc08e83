#pragma once

#include <array>
#include <map>

#include "base/Table.h"

namespace korvalt {

// Soldiers of one kind, as many as stand in a place of an army.
struct Troop {
    int soldier = 0, number = 0;
    bool lent = false;  // by the alliance, not from among the player's own
};

// The soldiers of an army that the player puts together, in its six places. Who stands in one of them is
// missing from those who are free.
class Formation {
public:
    static constexpr int places = 6;

    // The player's soldiers by kind, with those who are in the army already, and how many fit into a place.
    // Who isn't there any more leaves his place.
    void setLimits(std::map<int, int> soldiers, int most);
    int most() const { return most_; }
    // Kinds without any are left out.
    std::map<int, int> free() const;

    // Places count from 1.
    const Troop& at(int place) const { return troops_.at(static_cast<size_t>(place - 1)); }
    void put(int place, const Troop& troop) { troops_.at(static_cast<size_t>(place - 1)) = troop; }
    void clear(int place) { put(place, {}); }
    void clear() { troops_ = {}; }
    // Fills all places anew with the strongest whom the player has. False when he has nobody.
    bool fillWithStrongest();

    bool empty() const;
    // How much the soldiers carry home.
    double load() const;

    // All places go into a request, also the empty ones.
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
