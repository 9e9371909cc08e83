/*
 * Lists the floors of a run with their result, prizes, buff and losses, and holds the short notice
 * of a floor just won. The list asks for its records when it has opened and fills its rows through
 * showFloor when they arrive. The notice reads the current floor's rewards once, while it is
 * built, and closes by itself.
 */
#include "game/challenge/BloodWarSecondaryWindow.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "state/ToldRewards.h"
#include "ui/ColoredText.h"
#include "ui/Quality.h"

namespace korvalt {
namespace {

// Rows up to this number get a replay button. These are the last fights as long as the records
// come with the newest floor first.
constexpr int watchable = 3;
// The layout's item1 to item4. The experience takes the first, which leaves three for prizes.
constexpr size_t prizesShown = 4;
constexpr float shownFor = 1;

// What the floor has brought, which buff has helped there, and which soldiers it has cost.
ColoredText story(const BloodWarModel::Record& floor) {
    ColoredText story, prizes;
    if (floor.exp() > 0) prizes.add(phrase("KV_bloodWar_end_jingyan", floor.exp()));
    for (const int kind : floor.equipment())
        if (const Row row = DBCManager->get("Equipment", kind)) {
            // Experience counts as a piece too, so an item after it gets a comma, as in "59
            // experience, Company Banner". An id that the table doesn't know adds neither a name
            // nor a comma.
            if (!prizes.pieces().empty()) prizes.add(phrase("KV_COMMA"));
            prizes.add(phrase(row.text("Name")), equipmentColor(row.integer("Quality")));
        }
    // The prizes are added as pieces of their own, so each keeps the colour of its quality.
    if (!prizes.pieces().empty())
        story.add(ColoredText("KV_TEXTMARK_blood_war_get", "")).add(prizes).add("\n");
    // A buff without a name gets no line.
    if (const std::string buff = nameOfBuff(floor.buff()); !buff.empty())
        story.add(ColoredText("KV_TOWER_BUFF", buff)).add("\n");
    std::string fallen;
    for (const auto& lost : floor.soilderlost())
        if (const Row row = DBCManager->get("Soilder", lost.index()))
            fallen += (fallen.empty() ? "" : phrase("KV_COMMA")) + phrase(row.text("Name")) + " x" +
                      whole(lost.num());
    // The last line is there in any case, so the lines before it can end with a break.
    return story.add(fallen.empty() ? ColoredText("KV_TOWER_NO_LOSSES")
                                    : ColoredText("KV_TEXTMARK_blood_war_xxxxx", fallen));
}

void showFloor(ListRow row, const BloodWarModel::Record& floor) {
    row.text("tier", phrase("KV_bloodWar_tier", floor.level()));
    row.text("result", phrase(floor.win() ? "KV_TEXTMARK_blood_war_win" : "KV_TEXTMARK_blood_war_lost"));
    row.textColor("result", floor.win() ? "leaf700" : "rose700");
    row.text("story", story(floor));
    row.growWith("story");
    row.show("replay", row.number <= watchable);
    row.enable("replay", bloodWarData->canWatch());
    // The tier is copied, because the record behind the reference may be gone by the time of the
    // tap.
    row.onClick("replay", [tier = floor.level()] { bloodWarData->watchFight(tier); });
}

}  // namespace

BloodWarSecondaryWindow::BloodWarSecondaryWindow()
    : Dialog("pata_zhandoujilu"), floors_(view("ScrollViewNew"), "pata_zhandoujilu_0", {.stepwise = true}) {
    closeWith("close");
    floors_.whenEmpty(phrase("KV_TOWER_NO_RUN"), phrase("KV_TOWER_NO_RUN_MORE"));
    floors_.tells(bloodWarData->recordsAsked, [] { bloodWarData->askForRecords(); });
    watch(bloodWarData->recorded, [this] { refresh(); });
    // Whether a fight can be watched depends on pending orders, so the rows are drawn again
    // without new records.
    watch(bloodWarData->orders.changed, [this] { floors_.refresh(); });
}

void BloodWarSecondaryWindow::refresh() const { floors_.show(bloodWarData->records(), showFloor); }

FloorWon::FloorWon() : Dialog("sec_pata_shengli", {.layer = Layer::Upper, .veil = false}) {
    closeWith("mangban");
    const auto& run = bloodWarData->run();
    // The experience comes first and keeps its place even when it is 0.
    std::vector<Reward> rewards{
        {RewardType::GeneralExp, "0", static_cast<double>(run.currentrewardgeneralexp())}};
    for (const Reward& prize : toldRewards(run.currentreward())) rewards.push_back(prize);
    for (size_t i = 0; i < prizesShown; ++i) {
        const std::string name = "item" + std::to_string(i + 1);
        show(name, i < rewards.size());
        // Unused items are hidden above and skipped here, since there is no reward to read for
        // them.
        if (i >= rewards.size()) continue;
        const RawItem item = Player->getRawItem(rewards[i].type, rewards[i].index);
        icon(name + "/icon", item.icon);
        text(name + "/count", shortNumber(rewards[i].count));
        text(name + "/name", item.name);
    }
    // Comes after the loop, when it is settled which items are visible.
    centre("items");
    root().after(shownFor, [this] { close(); });
}

}  // namespace korvalt
