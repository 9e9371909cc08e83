/*
 * Lists the items that teach a general, each with a button to use one or to buy and use it. The
 * window works on its own copy of the general, which refresh() renews whenever GeneralData or
 * StorageData reports a change, so level, experience and buttons follow the outcome of teach().
 */
#include "game/general/GoodsSelectWindow.h"

#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "game/general/GeneralCard.h"
#include "game/shop/ItemUse.h"
#include "state/GeneralData.h"
#include "state/StorageData.h"

namespace korvalt {
namespace {

constexpr const char* level = "Label_Clone_Clone";

std::vector<Row> lessons() {
    std::vector<Row> rows;
    // An item without a row in "Prop" is left out, so the list can be shorter than
    // BagModel::lessons.
    for (const int item : BagModel::lessons)
        if (const Row row = DBCManager->get("Prop", item)) rows.push_back(row);
    return rows;
}

}  // namespace

GoodsSelectWindow::GoodsSelectWindow(const General& general)
    : Dialog("shiyong_jingyandan_1"),
      general_(general),
      lessons_(view("itemsPanel"), "shiyong_jinyandan0_1", {.columns = 3, .gap = 11}) {
    closeWith("btnClose");
    watch(*GeneralData, [this] { refresh(); });
    watch(StorageData->changed, [this] { refresh(); });
    refresh();
}

void GoodsSelectWindow::refresh() {
    // If he is no longer in GeneralData, the last copy stays in use.
    if (const General* now = GeneralData->find(general_.id)) general_ = *now;
    text("lblName", general_.name());
    text(level, std::to_string(general_.level));
    showExperience(view("jindu"), general_);
    lessons_.show(lessons(), [this](ListRow row, const Row& lesson) {
        const int item = lesson.integer("Id");
        row.icon("icon", IconsConfig::prop(lesson.text("Icon")));
        row.text("txtName", phrase(lesson.text("Name")));
        row.text("txtExp", phrase("KV_EXP_ADDED") + whole(lesson.integer("Param0")));
        // The handler holds only the two ids, so it doesn't depend on the row or on general_.
        // `buy` goes straight on to teach(), which serves both ways.
        showUse(row,
                {.item = item,
                 .offer = lesson,
                 .use = [general = general_.id, item](bool buy) { GeneralData->teach(general, item, buy); },
                 .free = GeneralData->orders.free(general_.id)},
                {.button = "btnBuyUse", .count = "txtCount"});
    });
}

}  // namespace korvalt
