/*
 * Shows the player's VIP level, his progress to the next one and the benefits of every level.
 * refresh() runs once when the page is made and again at each change of the VIP state.
 */
#include "game/shop/VIPWindow.h"

#include <string>

#include "base/IconsConfig.h"
#include "game/shop/ChargeWindow.h"
#include "game/shop/VipBenefits.h"
#include "ui/Windows.h"

namespace korvalt {

VIPWindow::VIPWindow() : BaseWindow(WindowTabs{}, "VIP") {
    watch(VipData->changed, [this] { refresh(); });
}

void VIPWindow::initPage(View page, int) {
    page.fillWith("VIP_1");
    onClick("chongzhi", [this] {
        open<ChargeWindow>();
        close();
    });
    levels_ = {page.view("levels"), "d_vip", {.stepwise = true}};
    refresh();
    // Scrolls so that the player's own level is at the top.
    levels_.reveal(levels_.panel()->count());
    // Levels count from 0 and rows from 1, so the player at level 3 is on row 4.
    levels_.reveal(VipData->level() + 1);
}

void VIPWindow::refresh() {
    const int own = VipData->level(), bought = VipData->totalBuy();
    const bool isTop = VipData->isTopLevel();
    text("LabelAtlas_viplv", std::to_string(own));
    show("lblTopTip", isTop);
    show("vipDescPanel", !isTop);
    text("lblTopTip", phrase("KV_VIP_TOP_LEVEL"));
    if (!isTop) {
        // The highest level has no next row to read, so this part must stay behind the check. With
        // 800 of 1000 gems the bar gets 0.8.
        const int needed = VipData->row(own + 1).integer("Gem");
        text("vipDescPanel/next", wayToNextLevel("KV_VIP_DESC1"));
        text("vipDescPanel/total", outOf(bought, needed));
        progress("vipDescPanel/bar", static_cast<double>(bought) / needed);
    }

    std::vector<int> levels;
    // The levels end at the first one without a row, so the table must have no gaps.
    for (int level = 0; VipData->row(level); ++level) levels.push_back(level);
    levels_.show(std::move(levels), [own](ListRow row, int level) {
        row.icon("badge", IconsConfig::vipBadge(level));
        row.show("own", level == own);
        // Refreshes reuse rows, and adding the benefits again would double them. The mark of the
        // own level is set before this return because it can change.
        if (!row.isNew) return;
        addBenefits(row.view("hiddenPanel"), level);
        row.fitHeight("", "hiddenPanel");
    });
}

const NamedWindow named("VIPWindow", opens<VIPWindow>);

}  // namespace korvalt
