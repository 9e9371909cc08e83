/*
 * Fills a panel with rows of needed and owned amounts and tells whether everything is met. The
 * constructor sets the headings and picks the row layout; show can then be called again whenever
 * the amounts change, and sets the panel's button along with the rows.
 */
#include "game/building/RequirementList.h"

#include "base/Format.h"
#include "base/Language.h"

namespace korvalt {
namespace {

constexpr const char* listPlace = "ScrollView_cailiaoqu";

// Levels and amounts share one number type, and the flag decides how it is written: 5 as a level
// text, 426,666 as a short number.
std::string amountOf(const Requirement& requirement, std::int64_t value) {
    return requirement.isLevel ? levelText(static_cast<int>(value)) : shortNumber(static_cast<double>(value));
}

void fillRow(const ListRow& row, const Requirement& requirement) {
    row.icon("ImageView_cailiao", requirement.icon);
    row.text("ImageView_1/Label", requirement.name);
    row.text("ImageView_2/Label_Clone", amountOf(requirement, requirement.needed));
    row.text("ImageView_3/Label_Clone_Clone", amountOf(requirement, requirement.owned));
    row.textColor("ImageView_3/Label_Clone_Clone", requirement.met() ? "ink800" : "rose700");
    row.show("ImageView_dui", requirement.met());
    row.show("ImageView_cha", !requirement.met());
}

}  // namespace

RequirementList::RequirementList(const View& panel, RequirementRows rows)
    : panel_(panel),
      style_(rows),
      rows_(panel.view(listPlace), rows == RequirementRows::Cards ? "d_ziyuanlie" : "requirement_line",
            {.gap = rows == RequirementRows::Cards ? 4.f : 0.f}) {
    panel.text("Label_leibie", phrase("KV_CATEGORY"));
    panel.text("Label_xuqiu", phrase("KV_REQUIRE"));
    panel.text("Label_yongyou", phrase("KV_OWN"));
}

bool RequirementList::show(std::vector<Requirement> requirements) const {
    // Judged over the whole list before it is moved into the rows; afterwards the vector can't be
    // relied on.
    const bool met = allMet(requirements);
    rows_.show(std::move(requirements), fillRow);
    // Needs the new rows in place, since the panel's height follows from theirs.
    if (style_ == RequirementRows::Lines) panel_.fitHeight("", listPlace);
    // A panel without this button is allowed, and then just the returned answer counts.
    if (panel_.find("anniu2")) panel_.enable("anniu2", met);
    return met;
}

}  // namespace korvalt
