/*
 * Keeps an army within the soldiers its player has, and can fill it for him. setLimits() brings
 * the stock and the most for one place, from which free() and fillWithStrongest() reckon. Lent
 * soldiers stay outside the stock.
 */
#include "game/march/Formation.h"

#include <algorithm>
#include <utility>

#include "base/Yield.h"
#include "protocol/march.pb.h"

namespace korvalt {
namespace {

// How much one soldier of a kind counts compared with others, beyond his attack and life: some arms and tiers
// have skills.
int weight(int soldier) {
    // The id holds both: 30002 is arm 3, tier 2, and weighs 2, while 10001 weighs 1 and 10002
    // weighs 3.
    const int arm = soldier / 10000, tier = soldier % 10000;
    return arm == 1 ? (tier == 1 ? 1 : 3) : arm == 2 ? 1 : arm == 3 ? 2 : 6;
}

double strength(int soldier, int number) {
    const Row row = DBCManager->get("Soilder", soldier);
    return row.number("Attack") * row.number("HP") * number * weight(soldier);
}

}  // namespace

void Formation::setLimits(std::map<int, int> soldiers, int most) {
    soldiers_ = std::move(soldiers);
    most_ = most;
    std::map<int, int> left = soldiers_;
    for (Troop& troop : troops_) {
        if (troop.lent) continue;
        // Earlier places are served first. With 100 soldiers left, places that want 80 and 60 of
        // them get 80 and 20.
        troop.number = std::min(troop.number, left[troop.soldier]);
        left[troop.soldier] -= troop.number;
        if (troop.number <= 0) troop = {};
    }
}

std::map<int, int> Formation::free() const {
    std::map<int, int> free = soldiers_;
    for (const Troop& troop : troops_)
        if (!troop.lent) free[troop.soldier] -= troop.number;
    std::erase_if(free, [](const auto& kind) { return kind.second <= 0; });
    return free;
}

bool Formation::fillWithStrongest() {
    clear();
    // Taken after clear(), so soldiers placed before are available again.
    std::map<int, int> left = free();
    for (int place = 1; place <= places && !left.empty(); ++place) {
        // Of equally strong kinds, the one with the higher id is taken.
        const auto best = std::ranges::max_element(left, {}, [this](const auto& kind) {
            return std::pair(strength(kind.first, std::min(kind.second, most_)), kind.first);
        });
        // A kind larger than one place stays in the contest with its rest: 250 at a most of 100
        // can fill places with 100, 100 and 50.
        const int number = std::min(best->second, most_);
        put(place, {best->first, number});
        if ((best->second -= number) <= 0) left.erase(best);
    }
    return !empty();
}

bool Formation::empty() const {
    return std::ranges::all_of(troops_, [](const Troop& troop) { return troop.number <= 0; });
}

double Formation::load() const {
    pb::SseMarch::March army;
    // Uses the form of a march, so that loadOf() reckons this army as it does one on its way.
    writeTo(army);
    return loadOf(*DBCManager, army.soilder());
}

}  // namespace korvalt
