/*
 * Turns table rows into text for the VIP views: how far the next level is, and a level's benefits
 * with the raised numbers coloured. A number counts as raised when its line isn't found word for
 * word in the level before, so a wholly new line is coloured too.
 */
#include "game/shop/VipBenefits.h"

#include <algorithm>

#include "base/Strings.h"

namespace korvalt {
namespace {

constexpr const char* digits = "0123456789%";

// The text of a benefit. Its numbers are coloured when the level has raised them.
ColoredText benefit(std::string_view line, bool hasGrown) {
    ColoredText text;
    while (!line.empty()) {
        const bool isNumber = line.find_first_of(digits) == 0;
        const size_t end = isNumber ? line.find_first_not_of(digits) : line.find_first_of(digits);
        text.add(line.substr(0, end), isNumber && hasGrown ? "leaf700" : "");
        // For the last piece end is npos, which is cut to what is left. "+5% gold" falls into "+",
        // "5%" and " gold".
        line.remove_prefix(std::min(end, line.size()));
    }
    return text;
}

}  // namespace

ColoredText wayToNextLevel(std::string_view key) {
    const Row next = VipData->row(VipData->level() + 1);
    return ColoredText(key, std::max(0, next.integer("Gem") - VipData->totalBuy()),
                       next.integer("VIP_Display"));
}

void addBenefits(const View& list, int level) {
    const auto linesOf = [](int of) { return words(phrase(VipData->row(of).text("text")), "\n"); };
    const auto before = linesOf(level - 1);
    for (const auto& line : linesOf(level))
        View(list.root().content().add(loadLayout("shengji_vip_xiangqing")))
            .text("text", benefit(line, std::ranges::find(before, line) == before.end()));
}

}  // namespace korvalt
