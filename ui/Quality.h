#pragma once

#include <string_view>

namespace korvalt {

// The colour of a thing of that quality, by its name in the look.

// "C", "B", "A", "S" or "SS".
constexpr const char* generalColor(std::string_view quality) {
    return quality == "SS"  ? "rose500"
           : quality == "S" ? "ember500"
           : quality == "A" ? "plum500"
           : quality == "B" ? "sky500"
                            : "leaf500";
}

// From 1 to 4.
constexpr const char* equipmentColor(int quality) {
    return quality == 4 ? "ember500" : quality == 3 ? "plum500" : quality == 2 ? "sky500" : "leaf500";
}

// The same for words on a dark ground.
constexpr const char* equipmentColorOnInk(int quality) {
    return quality == 4 ? "ember300" : quality == 3 ? "plum300" : quality == 2 ? "sky300" : "leaf300";
}

}  // namespace korvalt
