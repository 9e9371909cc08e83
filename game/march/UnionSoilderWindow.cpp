/*
 * Lists the kinds of soldiers that an alliance lends and hands the id of the chosen one to the
 * callback. The rows depend on the alliance's level and on the player's contribution, so both
 * alliance signals lead to refresh(), which builds them all again.
 */
#include "game/march/UnionSoilderWindow.h"

#include <utility>

#include "base/Config.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "state/SoilderData.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

// Zero as long as the player isn't found among the members, so that kinds with a price stay closed
// to him.
int contribution() {
    const auto* player = UnionData->member(Config->uid());
    return player ? player->totalcontribute() : 0;
}

}  // namespace

UnionSoilderWindow::UnionSoilderWindow(std::function<void(int)> chosen)
    : BaseWindow(WindowTabs{{phrase("KV_Soilder")}}, phrase("KV_UNION_Reinforcements")),
      chosen_(std::move(chosen)) {
    watch(UnionData->membersChanged, [this] { refresh(); });
    watch(UnionData->changed, [this] { refresh(); });
    UnionData->askForMembers();
}

void UnionSoilderWindow::initPage(View page, int) {
    kinds_ = {page.fillWith("zhandou_huanjiang").view("ScrollPanel"), "d_bingying_lianmeng"};
    refresh();
}

void UnionSoilderWindow::refresh() {
    text("unionText", shortNumber(contribution()));
    kinds_.show(SoldierModel::kinds(), [this](ListRow row, const Row& soldier) { showKind(row, soldier); });
}

void UnionSoilderWindow::showKind(const View& row, const Row& soldier) {
    const int level = soldier.integer("BarrackLevel"), price = soldier.integer("NeedContribution");
    row.icon("ImageView_tubiao", IconsConfig::soldier(soldier.text("Icon")));
    row.text("Label_renwuming", phrase(soldier.text("Name")));
    row.text("NeedContribution", shortNumber(price));

    // Level and price are judged apart because the hint names the first obstacle. In an alliance
    // of level 3, a kind of level 5 shows the level it needs; one of level 2 for 2000 shows the
    // lack of contribution to a player with 1500.
    const bool opened = UnionData->isMember() && level <= UnionData->level(),
               available = opened && price <= contribution();
    row.show("Panel_1", available);
    row.show("Panel_2", !available);
    row.text("Panel_1/TextArea", phrase(soldier.text("Desc")));
    row.text("Panel_2/Label",
             opened ? phrase("UnionItem_not_enough") : phrase("KV_UNION_SOILDERPROMPT", level));
    row.onClick("Button_zhengzhao", [this, id = soldier.integer("Id")] {
        // The callback belongs to this window, so it is called before the window closes.
        chosen_(id);
        close();
    });
}

}  // namespace korvalt
