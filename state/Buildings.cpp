#include "state/Buildings.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/Language.h"

namespace korvalt {

std::string_view nameOf(Building type) {
    switch (type) {
        case Building::None:
            return "";
        case Building::Castle:
            return "Castle";
        case Building::MFactory:
            return "MFactory";
        case Building::Barrack:
            return "Barrack";
        case Building::Barrack2:
            return "Barrack2";
        case Building::Union:
            return "Union";
        case Building::Forge:
            return "Forge";
        case Building::Academy:
            return "Academy";
        case Building::Depot:
            return "Depot";
        case Building::Depot2:
            return "Depot2";
        case Building::Depot3:
            return "Depot3";
        case Building::Farm:
            return "Farm";
        case Building::Sawmill:
            return "Sawmill";
        case Building::Quarry:
            return "Quarry";
        case Building::Mine:
            return "Mine";
        case Building::Pata:
            return "Pata";
    }
    return "";
}

std::string titleOf(Building type) { return text("KV_" + std::string(nameOf(type))); }

std::string description(Building type, int level) {
    const Row row = levelRow(type, std::max(level, 1));
    const Building alike = type == Building::Barrack2 ? Building::Barrack : type;
    const std::string key = "KV_" + std::string(nameOf(alike)) + "_Desc";
    const std::string storage = rnum(row.number("Storage"));
    const double anHour = row.number("Produce") * 3600;
    return anHour > 0 ? text(key, rnum(anHour), storage) : text(key, storage);
}

Row levelRow(Building type, int level) { return DBCManager->get(nameOf(type), level); }

int topLevel(Building type) {
    // Both barracks grow equally high.
    const auto table = type == Building::Union      ? "AllianceHall"
                       : type == Building::Barrack2 ? "Barrack"
                                                    : nameOf(type);
    return std::max(1, DBCManager->getAll(table).back().integer("Level"));
}

}  // namespace korvalt
