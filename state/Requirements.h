#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Table.h"

namespace korvalt {

// Something that the player must have before work can begin: a level, or what it costs.
struct Requirement {
    std::string name;
    std::string icon;
    std::int64_t needed = 0;
    std::int64_t owned = 0;
    bool isLevel = false;

    bool met() const { return owned > 0 && owned >= needed; }
};
inline const std::string& keyOf(const Requirement& requirement) { return requirement.name; }

// What a row of a table asks for, in its columns "CastleLevel", "CostFood" and so on, whose names may begin
// with a prefix such as "Train". Costs are multiplied by `times`; with 0, when nothing is chosen yet, they
// are those of one.
std::vector<Requirement> requirementsOf(const Row& row, const std::string& prefix = "", int times = 1);
bool allMet(const std::vector<Requirement>& requirements);
// Levels come before costs, and in both groups what is lacking comes first.
void sortByUrgency(std::vector<Requirement>& requirements);

}  // namespace korvalt
