/*
 * Fills the page of skills from RoleSkillData and the medals in storage, and turns taps into
 * orders to upgrade or reset. Nothing here watches that data: the constructor fills the page once,
 * and afterwards refresh has to be called from outside. Each refresh rebuilds the whole list, and
 * textOfSkill supplies the words and picture of a row.
 */
#include "game/lord/RoleSkillWindow.h"

#include <vector>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "base/ItemId.h"
#include "game/lord/NextStep.h"
#include "game/shop/ItemWindow.h"
#include "state/RoleSkillData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char *buyButton = "Button_goumai", *resetButton = "Button_chongzhi",
                     *medals = "desc_lable_item", *upgradeButton = "getBtn";
// An effect of 50 is thus shown as 5.
constexpr int perPercent = 10;  // the server counts effects in thousandths

}  // namespace

RoleSkillWindow::RoleSkillWindow(const View& page)
    : View(page.fillWith("wanjia_jineng")), skills_{view("ScrollView"), "d_wanjia_jineng"} {
    onSafeClick(buyButton, [] { ItemWindow::openAt(ItemWindow::Shop, ItemId::SkillMedal); });
    onClick(resetButton, [this] { ask("Skill_reset_test", {.ok = [] { RoleSkillData->reset(); }}); });
    refresh();
}

void RoleSkillWindow::refresh() {
    const int held = StorageData->count(ItemId::SkillMedal);
    text(medals, phrase("Skill_xunzhang_text", held));
    // A reset needs at least one level to take back, and no order in the way.
    enable(resetButton, RoleSkillData->totalLevel() > 0 && RoleSkillData->orders.free());

    std::vector<int> skills;
    for (const auto& [skill, level] : RoleSkillData->levels()) skills.push_back(skill);
    // The rows keep their own copy of the medal count, so they agree with the number shown above
    // them.
    skills_.show(std::move(skills), [held](ListRow row, int skill) {
        // The next level costs as many medals as its number: from level 3 to 4 it takes 4, so with
        // 3 held the price turns rose and the button is disabled.
        const int next = RoleSkillData->level(skill) + 1;
        const bool isTop = next > SkillModel::topLevel;
        const SkillText told = textOfSkill(skill);
        row.icon("icon", told.icon);
        row.text("nameText", told.name);
        row.text("desc", told.effect);
        row.text("medals", std::to_string(next));
        row.textColor("medals", held >= next ? "ink800" : "rose700");
        // At the top level there is no next one, so price and button both go.
        row.show("price", !isTop);
        row.show(upgradeButton, !isTop);
        row.enable(upgradeButton, held >= next && RoleSkillData->orders.free(skill));
        row.onClick("icon", [skill] { open<SkillDetail>(skill); });
        row.onSafeClick(
            upgradeButton, [skill] { RoleSkillData->upgrade(skill); }, doubleTap);
    });
}

SkillText textOfSkill(int skill) {
    // The row gives keys of phrases, not finished text; the level and the effect are put in here.
    const Row row = DBCManager->get("PersonalSkill", skill);
    const int level = RoleSkillData->level(skill);
    return {phrase("KV_LEVEL_OF", phrase(row.text("SkillName")), level),
            IconsConfig::skill(row.text("SkillIcon")),
            phrase(row.text("SkillDescribe"), level, RoleSkillData->effect(skill) / perPercent)};
}

}  // namespace korvalt
