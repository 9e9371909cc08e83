/*
 * Tells whether the lord can take a title, and fills the two boxes that set out what the next
 * title or skill level needs, with a yes or no sign at each need. The boxes watch the state that
 * these needs depend on, so a sign turns while its box is open. Both kinds of box share the
 * helpers for the part with the needs.
 */
#include "game/lord/NextStep.h"

#include <string>

#include "base/IconsConfig.h"
#include "base/ItemId.h"
#include "game/lord/RoleSkillWindow.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/StorageData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr DialogStyle closesAnywhere{.tapCloses = true};

// Shows what the next step needs. Without a next step, the box is shorter by this part.
void showNeeds(const View& box, bool shown) {
    constexpr float height = 108;
    Widget& needs = box.get("needs");
    needs.setVisible(shown);
    // Hiding the part would leave a gap, so its height goes too, and comes back if a later refresh
    // finds a next step. The box is fitted last because it depends on this height.
    needs.setSize({needs.size().width, shown ? height : 0});
    box.fitHeight("box", "parts");
}

// The layout must have a picture named like the label with "_sign" behind it.
void showNeed(const View& box, const std::string& label, std::string_view need, bool isMet) {
    box.text(label, need);
    box.textColor(label, isMet ? "ink800" : "rose700");
    box.icon(label + "_sign", isMet ? "ui/sign/yes.png" : "ui/sign/no.png");
}

bool hasLevelFor(const Row& title) { return UserData->level() >= title.integer("NeedMinPersonalLevel"); }
bool hasGoldFor(const Row& title) {
    return static_cast<double>(ResourceData->value(Resource::Gold)) >= priceOfTitle(title).amount;
}

}  // namespace

Price priceOfTitle(const Row& title) { return {Currency::Gold, title.number("UpgradeNeedGold")}; }
// The row must exist. The callers make sure of a next title before they ask.
bool canTake(const Row& title) { return hasLevelFor(title) && hasGoldFor(title); }

TitleDetail::TitleDetail() : Dialog("sec_juewei_xiangqing", closesAnywhere) {
    closeWith("closeBtn");
    // Gold comes with ResourceData and the level with UserData, so both can turn a sign.
    watch({UserData->changed, ResourceData->grown}, [this] { refresh(); });
    refresh();
}

void TitleDetail::refresh() {
    const auto showTitle = [this](const char* picture, const char* label, const char* key, const Row& title) {
        icon(picture, IconsConfig::rankBadge(title.integer("TitleLevel"), IconsConfig::Size::Large));
        text(label, phrase(key, phrase(title.text("TitleName")), title.integer("DailyPrestige")));
    };
    const Row next = UserData->nextTitle();
    showTitle("icon", "message", "KV_JUEWEI_DESC_CUR", UserData->titleRow());
    show("nextIcon", bool(next));
    showNeeds(*this, bool(next));
    // At the highest title the labels of the needs keep their old words, which the hidden part
    // covers up.
    if (!next) return text("message_Clone", phrase("KV_JUEWEI_MAX"));
    showTitle("nextIcon", "message_Clone", "KV_JUEWEI_DESC_NEXT", next);
    showNeed(*this, "levelNeed_text", phrase("KV_JUEWEI_LEVEL_NEED", next.integer("NeedMinPersonalLevel")),
             hasLevelFor(next));
    showNeed(*this, "moneyNeed_text", phrase("KV_JUEWEI_MONEY_NEED", next.integer("UpgradeNeedGold")),
             hasGoldFor(next));
}

SkillDetail::SkillDetail(int skill) : Dialog("skill_iteminfo", closesAnywhere), skill_(skill) {
    closeWith("closeBtn");
    watch({UserData->changed, StorageData->changed, RoleSkillData->changed}, [this] { refresh(); });
    refresh();
}

void SkillDetail::refresh() {
    // One number serves as the level to reach, the lord level it needs and its price in medals:
    // from level 7, all three are 8. At the top level it is one too high, and showNeeds hides the
    // part.
    const int next = RoleSkillData->level(skill_) + 1;
    const SkillText skill = textOfSkill(skill_);
    text("nameLabel", skill.name);
    icon("icon", skill.icon);
    text("TextArea", skill.effect);
    showNeeds(*this, next <= SkillModel::topLevel);
    showNeed(*this, "levelText", phrase("Skill_levelNeed_text", next), UserData->level() >= next);
    showNeed(*this, "itemText", phrase("Skill_itemNeed_text", next),
             StorageData->count(ItemId::SkillMedal) >= next);
}

}  // namespace korvalt
