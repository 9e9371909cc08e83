/*
 * Shows a list of rewards in a dialog that closes by either of two widgets. The grid itself is
 * filled by showPrizes, which other windows can use for a place of their own.
 */
#include "game/challenge/TowerPrizes.h"

#include "ui/List.h"

namespace korvalt {

TowerPrizes::TowerPrizes(const std::string& title, const std::vector<Reward>& prizes)
    : Dialog("pata_jiangli", {.layer = Layer::Upper}) {
    closeWith("close");
    closeWith("mangban");
    text("title", title);
    showPrizes(view("list"), prizes, phrase("KV_TOWER_NONE_YET"), phrase("KV_TOWER_NONE_YET_MORE"));
    // Without prizes the list holds only its message, so the box isn't fitted to it.
    if (!prizes.empty()) fitHeight("box", "list");
}

void showPrizes(const View& place, const std::vector<Reward>& prizes, const std::string& whenNone,
                const std::string& more) {
    using Entry = std::pair<size_t, Reward>;  // the same piece may come several times
    const List<Entry> list(place, "pata_zhuangbei", {.columns = 5, .gap = 12});
    list.whenEmpty(whenNone, more);
    std::vector<Entry> entries;
    // The position makes equal prizes different entries: two like swords become 0 and 1.
    for (const Reward& prize : prizes) entries.emplace_back(entries.size(), prize);
    list.show(std::move(entries), [](ListRow cell, const Entry& entry) {
        showReward(cell, "icon", entry.second);
        // A single piece goes without a number.
        cell.show("count", entry.second.count > 1);
        cell.text("count", "x" + shortNumber(entry.second.count));
    });
}

}  // namespace korvalt
