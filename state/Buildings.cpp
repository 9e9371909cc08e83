/*
 * Turns table rows into texts about buildings: titles, descriptions and what a new level brings.
 * levelRow() looks up one exact level, which gains() needs to compare a level with the one before;
 * standingRow() serves description() with what a building gives as it stands. The keys of titles
 * and descriptions are built from the building's name.
 */
#include "state/Buildings.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/Language.h"

namespace korvalt {
namespace {

// The table and the texts of the first barracks hold for the second one too.
Building alike(Building type) { return type == Building::Barrack2 ? Building::Barrack : type; }

}  // namespace

std::string titleOf(Building type) { return phrase("KV_" + std::string(nameOf(type))); }

std::string description(Building type, int level) {
    const Row row = standingRow(type, std::max(level, 1));
    const std::string key = "KV_" + std::string(nameOf(alike(type))) + "_Desc";
    const std::string storage = shortNumber(row.number("Storage"));
    // Produce counts by the second: 0.5 makes 1800 an hour. A building that produces nothing gets
    // a phrase with the storage alone.
    const double anHour = row.number("Produce") * 3600;
    return anHour > 0 ? phrase(key, shortNumber(anHour), storage) : phrase(key, storage);
}

std::vector<std::string> gains(Building type, int level) {
    const Row before = levelRow(alike(type), level - 1), row = levelRow(alike(type), level);
    std::vector<std::string> gains;
    const auto add = [&](const char* key, std::initializer_list<std::string_view> columns, double times = 1) {
        double more = 0;
        for (const std::string_view column : columns) more += row.number(column) - before.number(column);
        // Losses, and gains below 1 after scaling, are left out. A Produce that rises by 0.25
        // gives 900 an hour; LandNum up by 2 and SpecialLandNum up by 1 give one line with 3.
        if (more * times >= 1) gains.push_back(phrase(key, shortNumber(std::round(more * times))));
    };
    const auto open = [&](const std::string& name) { gains.push_back(phrase("KV_Gain_New", name)); };
    add("KV_Gain_Produce", {"Produce"}, 3600);
    add("KV_Gain_Storage", {"Storage"});
    add("KV_Gain_Fields", {"LandNum", "SpecialLandNum"});
    add("KV_Gain_Speed", {"AddSpeed"});
    // Equality matters here: a building whose first level needs castle level 5 is named among the
    // gains of level 5 and of no other.
    if (type == Building::Castle)
        for (const Building other : {Building::MFactory, Building::Barrack, Building::Barrack2,
                                     Building::Forge, Building::Academy, Building::Depot, Building::Depot2})
            if (levelRow(other, 1).integer("CastleLevel") == level) open(titleOf(other));
    if (type == Building::Barrack || type == Building::Barrack2)
        for (const Row& soldier : DBCManager->getAll("Soilder"))
            if (soldier.integer("BarrackLevel") == level) open(phrase(soldier.text("Name")));
    if (type == Building::Academy) {
        int opened = 0;
        // Higher levels of a technology don't count as something new. Each row adds 0 or 1.
        for (const Row& technology : DBCManager->getAll("Technology"))
            opened += technology.integer("Level") == 1 && technology.integer("AcademyLevel") == level;
        if (opened > 0) gains.push_back(phrase("KV_Gain_Research", opened));
    }
    return gains;
}

Row levelRow(Building type, int level) { return DBCManager->get(nameOf(type), level); }

Row standingRow(Building type, int level) { return DBCManager->reached(nameOf(type), level); }

int topLevel(Building type) {
    const auto table = type == Building::Union ? "AllianceHall" : nameOf(alike(type));
    // The last row must hold the highest level, since its Level is the answer; the result is at
    // least 1.
    return std::max(1, DBCManager->getAll(table).back().integer("Level"));
}

}  // namespace korvalt
