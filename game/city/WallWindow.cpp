/*
 * Shows the wall's strength with its repair on the first tab, the defenders on the second and an
 * explanation on the third. The figures on the first come from WallData through refresh, which
 * runs on its changes and also each second while the panel is seen, because the strength grows
 * with time without a signal.
 */
#include "game/city/WallWindow.h"

#include <cmath>

#include "base/Format.h"
#include "game/city/WallData.h"
#include "ui/Player.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *repairButton = "jiasu", *picture = "icon/common/huichenganniu.png";

// Rounds down, so that 99.7 of 100 reads 99 and not yet full.
std::string points(double hp) { return whole(std::lround(std::floor(hp))); }

}  // namespace

WallWindow::WallWindow()
    : BaseWindow(WindowTabs{{phrase("KV_Build"), phrase("KV_Defend"), phrase("KV_DECLARE")}},
                 phrase("KV_Wall")) {
    watch(*WallData, [this] { refresh(); });
}

void WallWindow::initPage(View page, int tab) {
    if (tab == Defence) return void(defence_.emplace(page));
    if (tab == Explanation) {
        const View about = page.fillWith("jianzhu_shuoming_1").view("explain1");
        about.icon("icon", picture);
        about.text("Label", phrase("KV_Wall"));
        about.text("TextArea", phrase("KV_Wall_infomation"));
        return;
    }
    panel_ = page.fillWith("jianzhu_chengqiang");
    panel_.icon("ImageView_tu", picture);
    panel_.onClick(repairButton, [this] {
        // A function and not a number, because the price depends on the strength, which may grow
        // while the player decides.
        const auto price = [] { return WallData->repairPrice(); };
        // The offer stands as long as some strength is missing; a wall that has become whole by
        // itself needs no gems.
        askForGems(
            *this, {"KV_Wall_Speed_Recover", price}, price,
            {.ok = [] { WallData->repair(); }, .stands = [] { return WallData->hp() < WallData->maxHp; }});
    });
    panel_.root().everySeen([this] { refresh(); }, 1);
    refresh();
}

void WallWindow::refresh() {
    // The watch starts in the constructor, so a change can come before the first tab's panel has
    // been filled.
    if (!panel_) return;
    const double hp = WallData->hp(), most = WallData->maxHp;
    const int seconds = WallData->secondsToRepair();
    const View repair = panel_.view("xiufu");
    repair.progress("durableBox/durableBar", hp / most);
    repair.text("durableBox/durablePer", points(hp) + "/" + points(most));
    repair.text("shijian_shuaxin", seconds > 0 ? durationText(seconds) : phrase("KV_Wall_Full_Hp"));
    panel_.show(repairButton, hp < most);
    panel_.enable(repairButton, WallData->orders.free());
    showPrice(panel_.view(repairButton), Price{Currency::Gem, static_cast<double>(WallData->repairPrice())});
}

const NamedWindow named("WallWindow", opens<WallWindow>);

}  // namespace korvalt
