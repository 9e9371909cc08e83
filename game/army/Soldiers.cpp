#include "game/army/Soldiers.h"

#include <cmath>
#include <string>
#include <vector>

#include "base/IconsConfig.h"
#include "state/SoilderData.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

void showValue(const View& panel, double value, double bonus) {
    panel.text("textField", std::to_string(std::lround(value)));
    const long added = std::lround(bonus);
    panel.text("addTextField", added > 0 ? "+" + std::to_string(added) : "");
    panel.placeBehind("textField", "addTextField", 6);
}

}  // namespace

void showSoldier(const View& row, const Row& soldier) {
    row.icon("icon", IconsConfig::soldier(soldier.text("Icon")));
    row.text("name", text(soldier.text("Name")));
    row.onClick("btnDetail", [soldier] { SoldierDetail::viewDetail(soldier); });
}

void showWorth(const View& panel, const Row& soldier) {
    const SoldierBonus bonus = SoilderData->bonus(soldier.integer("Id"));
    showValue(panel.view("attack"), soldier.number("Attack"), bonus.attack);
    showValue(panel.view("hp"), soldier.number("HP"), bonus.hp);
    panel.icon("skill/icon", IconsConfig::soldierSkill(soldier.text("SkillName")));
    panel.text("skill/name", text(soldier.text("SkillName")));
}

SoldierDetail::SoldierDetail(const Row& soldier) : Dialog("sec_bingzhong_xiangqing") {
    closeWith("closeBtn");
    icon("icon", IconsConfig::soldier(soldier.text("Icon")));
    text("title", text(soldier.text("Name")));
    text("desc", text(soldier.text("Desc")));
    showWorth(*this, soldier);
    text("skillDesc", text(soldier.text("SkillDesc")));

    std::vector<std::string> features{korvalt::text("KV_RES_TAKE", soldier.integer("Capacity"))};
    for (const std::string& special : SoldierModel::specials(soldier.integer("Id")))
        features.push_back(text(special));
    for (size_t i = 0; i < 11; ++i) {
        const std::string line = "f" + std::to_string(i + 1);
        if (!find(line)) break;
        show(line, i < features.size());
        if (i < features.size()) text(line, features[i]);
    }
    fitHeight("fuban_di", "features");
}

void SoldierDetail::viewDetail(const Row& soldier) {
    if (auto* last = DialogManager->find<SoldierDetail>()) last->close();
    open<SoldierDetail>(soldier);
}

}  // namespace korvalt
