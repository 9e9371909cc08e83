/*
 * Asks for one kind of free soldier and a number of them. show() turns the army into a sorted list
 * and a ceiling, choose() sets the kind together with its number, and refresh() redraws the rows
 * from both. The answer goes out through the callback, while the panel stays until the owner
 * destroys the picker.
 */
#include "game/march/SoldierPicker.h"

#include <algorithm>
#include <string>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"

namespace korvalt {

SoldierPicker::SoldierPicker(const View& page, const Formation& army,
                             std::function<void(const Troop&)> answer)
    : panel_(page.fillWith("zhandou_xuanbing")),
      kinds_(panel_.view("ScrollPanel"), "zhandou_d_xuanbing", {.columns = 4}),
      number_(panel_, 1, [this](int) { refresh(); }) {
    kinds_.onTap([this](const Kind& kind) { choose(kind); });
    panel_.onClick("TextButton_queding", [this, answer] { answer({soldier_, number_.number()}); });
    panel_.onClick("TextButton_quxiao", [answer] { answer({}); });
    show(army);
}

void SoldierPicker::show(const Formation& army) {
    const std::map<int, int> free = army.free();
    // If 10005, 10006 and 20006 are free, the order becomes 20006, 10006, 10005, because the
    // remainder by 10000 is compared before the whole id.
    free_.assign(free.begin(), free.end());
    // The highest tier first, and in it the highest arm.
    std::ranges::sort(free_, std::greater(),
                      [](const Kind& kind) { return std::pair(kind.first % 10000, kind.first); });
    most_ = army.most();
    // A kind chosen earlier stays chosen while some of it are free, and only its limit is renewed.
    const auto same = std::ranges::find(free_, soldier_, &Kind::first);
    if (same != free_.end()) {
        number_.setLimit(std::min(most_, same->second));
        refresh();
    } else if (!free_.empty()) {
        // The rows are drawn first, so that there is a first one to mark.
        refresh();
        kinds_.choose(1);
        choose(free_.front());
    }
}

// Chooses as many soldiers as possible of this kind.
void SoldierPicker::choose(const Kind& kind) {
    soldier_ = kind.first;
    // With room for 500 and 800 free the limit is 500, with 300 free it is 300.
    const int limit = std::min(most_, kind.second);
    number_.setLimit(limit);
    number_.choose(limit);
    refresh();
}

void SoldierPicker::refresh() {
    kinds_.show(free_, [this](ListRow row, const Kind& kind) {
        const Row soldier = DBCManager->get("Soilder", kind.first);
        row.icon("icon", IconsConfig::soldier(soldier.text("Icon")));
        row.text("mingcheng", phrase(soldier.text("Name")));
        row.text("shuliang", std::to_string(kind.second));
        row.show("chosen", kind.first == soldier_);
        row.text("xuanzhe", std::to_string(number_.number()));
    });
}

}  // namespace korvalt
