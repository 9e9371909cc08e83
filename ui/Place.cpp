/*
 * Shows a place in one of two widgets and hides or empties the other, so a row can be filled
 * again: 2 gives the second medal, 4 the text "4", and 0 or less the other words.
 */
#include "ui/Place.h"

#include <string>

namespace korvalt {

void showPlace(const View& row, int place, std::string_view otherwise) {
    constexpr const char* medals[] = {"ui/sign/first.png", "ui/sign/second.png", "ui/sign/third.png"};
    const bool hasMedal = place >= 1 && place <= static_cast<int>(std::size(medals));
    row.show("medal", hasMedal);
    if (hasMedal) row.icon("medal", medals[place - 1]);
    row.text("tx_rank", hasMedal ? "" : place > 0 ? std::to_string(place) : std::string(otherwise));
}

}  // namespace korvalt
