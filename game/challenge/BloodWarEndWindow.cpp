/*
 * Shows how a finished run went: the highest floor, the leader with his attributes, the army, the
 * experience and the prizes. The constructor fills everything once from bloodWarData, and the
 * floor is written again whenever records arrive. The exit leaves the run, closes this window,
 * runs the function that closes the tower, and then opens the entrance.
 */
#include "game/challenge/BloodWarEndWindow.h"

#include <optional>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/challenge/BloodWarEntranceWindow.h"
#include "game/challenge/TowerPrizes.h"
#include "game/general/GeneralCard.h"
#include "game/march/ArmyCard.h"
#include "state/GeneralData.h"
#include "state/ToldRewards.h"
#include "state/bloodWarData.h"

namespace korvalt {
namespace {

// The player's general who led the run, as he is now. He may have gained levels by it, or have left since.
std::optional<General> leaderNow(const General& leader) {
    // The run names its leader by type, name and level, so several generals may match. The lowest
    // level that isn't below the leader's wins: for a leader of level 12 and own generals of 11,
    // 14 and 13, it is 13. Without a match the result is empty.
    std::optional<General> now;
    for (const General& own : GeneralData->strongest())
        if (own.typeId == leader.typeId && own.nameId == leader.nameId && own.level >= leader.level &&
            (!now || own.level < now->level))
            now = own;
    return now;
}

}  // namespace

BloodWarEndWindow::BloodWarEndWindow(std::function<void()> leaveTower)
    : Dialog("pata_jieshu", {.layer = Layer::Upper, .messagesAt = aboveBoxes}) {
    const auto showHighest = [this] {
        const int highest = bloodWarData->endTier();
        text("highest", highest > 0 ? phrase("KV_bloodWar_end_hight", highest) : phrase("KV_TOWER_END_NONE"));
    };
    // The records may arrive after the window has opened, and they can raise the last floor from
    // lost to won.
    watch(bloodWarData->recorded, showHighest);
    showHighest();
    showArmy();
    text("exp/amount", "+" + whole(bloodWarData->run().rewardgeneralexp()));
    showPrizes(view("prizes"), toldRewards(bloodWarData->rewards()), phrase("KV_TOWER_END_NO_PRIZES"),
               phrase("KV_TOWER_END_NO_PRIZES_MORE"));
    if (!bloodWarData->rewards().empty()) fitHeight("box", "prizes");
    onClick("exit", [this, leaveTower = std::move(leaveTower)] {
        bloodWarData->leave();
        close();
        leaveTower();
        open<BloodWarEntranceWindow>();
    });
}

void BloodWarEndWindow::showArmy() const {
    const General leader = bloodWarData->general();
    // Everything shown about him comes from this one lookup, with the run's own description as the
    // fallback.
    const std::optional<General> now = leaderNow(leader);
    showGeneral(view("card").fillWith("general_card"), now ? *now : leader);
    // As everywhere else, this includes his equipment and the star map; both are unknown when he has left.
    const General::Attributes sum = now ? GeneralData->attributes(*now) : leader.attributes();
    // The cast drops the fraction, so 125.9 is shown as 125.
    const auto tell = [this](const char* label, const char* key, double value) {
        text(label, phrase(key) + " " + whole(static_cast<int>(value)));
    };
    tell("strength", "KV_Strength", sum.strength);
    tell("agility", "KV_Brains", sum.agility);
    tell("intelligence", "KV_Agile", sum.intelligence);
    tell("endurance", "KV_Endurance", sum.endurance);
    flow("attributes", 14);
    const auto& army = bloodWarData->run().soilder();
    for (int place = 1; place <= Formation::places; ++place) {
        // Places count from 1 and the army from 0. A place beyond the army's end gets the number
        // 0, and army[i] isn't read again for such a place below. A place without soldiers shows
        // 0.
        const int i = place - 1, number = i < army.size() ? army[i].num() : 0;
        const View slot = view("bing_" + std::to_string(place));
        const Row row = DBCManager->get("Soilder", number > 0 ? army[i].index() : 0);
        slot.icon("icon", IconsConfig::soldier(row ? row.text("Icon") : "xunzejundui_wu"));
        slot.text("number", whole(number));
    }
}

}  // namespace korvalt
