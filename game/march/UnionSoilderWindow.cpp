#include "game/march/UnionSoilderWindow.h"

#include <utility>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "state/SoilderData.h"

namespace korvalt {

UnionSoilderWindow::UnionSoilderWindow(Alliance alliance, std::function<void(int)> chosen)
    : BaseWindow(WindowTabs{{text("KV_Soilder")}}, text("KV_UNION_Reinforcements")),
      alliance_(alliance),
      chosen_(std::move(chosen)) {}

void UnionSoilderWindow::initPage(View page, int) {
    const View content = page.fillWith("zhandou_huanjiang");
    content.text("unionText", rnum(alliance_.contribution));
    kinds_ = {content.view("ScrollPanel"), "d_bingying_lianmeng"};
    kinds_.show(SoldierModel::kinds(), [this](ListRow row, const Row& soldier) { showKind(row, soldier); });
}

void UnionSoilderWindow::showKind(const View& row, const Row& soldier) {
    const int level = soldier.integer("BarrackLevel"), price = soldier.integer("NeedContribution");
    row.icon("ImageView_tubiao", IconsConfig::soldier(soldier.text("Icon")));
    row.text("Label_renwuming", text(soldier.text("Name")));
    row.text("NeedContribution", rnum(price));

    const bool opened = level <= alliance_.barracksLevel,
               available = opened && price <= alliance_.contribution;
    row.show("Panel_1", available);
    row.show("Panel_2", !available);
    row.text("Panel_1/TextArea", text(soldier.text("Desc")));
    row.text("Panel_2/Label",
             opened ? text("UnionItem_not_enough") : korvalt::text("KV_UNION_SOILDERPROMPT", level));
    row.onClick("Button_zhengzhao", [this, id = soldier.integer("Id")] {
        chosen_(id);
        close();
    });
}

}  // namespace korvalt
