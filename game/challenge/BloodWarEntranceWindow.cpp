/*
 * Builds the window before a run, with the player's record, the ranking and sample prizes, and
 * decides whether the tower or this entrance opens. The constructor fills the page from
 * bloodWarData, sets up the watches that redraw the record and the ranking, and then asks the
 * server for the ranking. Two window names are registered at the end, so the rest of the game can
 * open both ways in.
 */
#include "game/challenge/BloodWarEntranceWindow.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "game/challenge/BloodWarWindow.h"
#include "game/challenge/TowerPrizes.h"
#include "state/bloodWarData.h"
#include "ui/Answer.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Ids of the equipment shown on the page, in the order of icon1 to icon5. Another entry here needs
// another icon in the layout.
constexpr int shown[] = {30001, 30007, 30008, 30009, 30010};
// Equipment with this id or a higher one is left out of the full list.
constexpr int firstOfEvents = 50000;
constexpr size_t places = 3;

// All equipment that can be won in the tower, the best first.
std::vector<Reward> allEquipment() {
    std::vector<Reward> all;
    for (const Row row : DBCManager->getAll("Equipment"))
        if (row.integer("Id") < firstOfEvents) all.push_back({RewardType::Equipment, row.text("Id"), 1});
    // Nothing is sorted here: the best come first because the table lists them last.
    std::ranges::reverse(all);
    return all;
}

}  // namespace

BloodWarEntranceWindow::BloodWarEntranceWindow()
    : BaseWindow("biaoti_0", phrase("KV_bloodWar_highTitle_1")),
      page_(view("Panel_neirong").fillWith("pata_zhuui")) {
    onSafeClick("enter", [] { open<BloodWarWindow>(); });
    onSafeClick("more", [] { open<TowerPrizes>(phrase("KV_bloodWar_reward_title2"), allEquipment()); });
    watch(bloodWarData->changed, [this] { showRecord(); });
    // A finished run may have changed the ranking, so it is asked for again.
    watch(bloodWarData->finished, [] { bloodWarData->askForRanking(); });
    watch({bloodWarData->ranked, bloodWarData->rankingAsked.changed}, [this] { showRanking(); });
    showRecord();
    showRanking();
    showRewards();
    // Asked for last, when the watch that shows the answer is already in place.
    bloodWarData->askForRanking();
}

void BloodWarEntranceWindow::showRecord() const {
    const int tier = bloodWarData->run().toplevel();
    page_.text("record/tier", tier > 0 ? phrase("KV_bloodWar_tier", tier) : phrase("KV_TOWER_NO_RECORD"));
}

void BloodWarEntranceWindow::showRanking() const {
    // Without a ranking to show, this stops before the rows are touched. The function passed in
    // repeats the request.
    if (!showAnswer(page_.view("best"), bloodWarData->rankingAsked.answer(),
                    [] { bloodWarData->askForRanking(); }))
        return;
    const auto& ranking = bloodWarData->ranking();
    for (size_t i = 0; i < places; ++i) {
        const View row = page_.view("row" + std::to_string(i + 1));
        // Rows without a climber are hidden. With two climbers, row3 is hidden and skipped before
        // ranking[2] could be read.
        row.show("", i < ranking.size());
        if (i >= ranking.size()) continue;
        row.text("place", phrase("KV_bloodWar_rank", ranking[i].place));
        row.text("name", ranking[i].name);
        row.text("tier", phrase("KV_bloodWar_tier", ranking[i].tier));
    }
    page_.show("nobody", ranking.empty());
    // A place of 0 or less means that the player isn't ranked, and a phrase replaces the number.
    const int own = bloodWarData->ownPlace();
    page_.text("myPlace", own > 0 ? std::to_string(own) : phrase("KV_bloodWar_WarText_Rankxxx"));
}

void BloodWarEntranceWindow::showRewards() const {
    std::vector<Reward> rewards;
    for (const int kind : shown) rewards.push_back({RewardType::Equipment, std::to_string(kind), 1});
    for (size_t i = 0; i < rewards.size(); ++i) showReward(page_, "icon" + std::to_string(i + 1), rewards[i]);
}

Dialog& enterTower() {
    const int status = bloodWarData->run().status();
    // A finished run opens the tower too, because the tower then puts the summary on top of
    // itself.
    if (bloodWarData->isRunning() || status == BloodWarModel::Run::Finish) return open<BloodWarWindow>();
    return open<BloodWarEntranceWindow>();
}

// This name chooses by the state of the run, while the next one opens the entrance in any state.
const NamedWindow tower("bloodWarManager", [](const WindowTarget&) -> Dialog& { return enterTower(); });
const NamedWindow entrance("bloodWarEntranceWindow", opens<BloodWarEntranceWindow>);

}  // namespace korvalt
