#pragma once

#include <algorithm>

#include "protocol/battle.pb.h"
#include "state/General.h"

namespace korvalt {

// Reads the general out of a march, a letter or a battle: General general = toldGeneral(march). He may be
// another player's. Equipment in places that a general doesn't have is left out.

template <class Entries>
std::vector<WornEquipment> toldEquipment(const Entries& entries) {
    std::vector<WornEquipment> worn;
    for (const auto& entry : entries)
        if (entry.index() >= 1 && entry.index() <= General::places)
            worn.push_back(
                {entry.index(),
                 {.id = entry.uniqid(), .kind = entry.cfgid(), .level = std::max(1, entry.level())}});
    return worn;
}

// For the player's marches, for those that come to him, and for the reports of scouts and gatherers.
template <class Told>
General toldGeneral(const Told& told) {
    return {.typeId = told.generaltypeid(),
            .nameId = told.generalnameid(),
            .level = told.generallevel(),
            .stars = told.generalslevel(),
            .worn = toldEquipment(told.general().equipment())};
}

inline General toldGeneral(const pb::PB_BattleProfile::General& told) {
    return {.typeId = told.typeid_(),
            .nameId = told.nameid(),
            .level = told.level(),
            .stars = told.slevel(),
            .worn = toldEquipment(told.equipment())};
}

}  // namespace korvalt
