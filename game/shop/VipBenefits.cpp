#include "game/shop/VipBenefits.h"

#include <algorithm>

#include "base/Strings.h"

namespace korvalt {
namespace {

constexpr const char* digits = "0123456789%";

// Its numbers stand out.
ColoredText benefit(std::string_view line) {
    ColoredText text;
    while (!line.empty()) {
        const bool isNumber = line.find_first_of(digits) == 0;
        const size_t end = isNumber ? line.find_first_not_of(digits) : line.find_first_of(digits);
        text.add(line.substr(0, end), isNumber ? "leaf700" : "");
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
    for (const auto& line : words(text(VipData->row(level).text("text")), "\n"))
        View(list.root().content().add(loadLayout("shengji_vip_xiangqing"))).text("text", benefit(line));
}

}  // namespace korvalt
