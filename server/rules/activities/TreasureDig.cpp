/*
 * Sells draws from a table of prizes. follow refills the free digs and the discounts, payFor uses
 * them up or takes gems, and dig draws only after that, so a refused payment brings no prize. The
 * counters are kept in player.digs().
 */
#include <string>
#include <vector>

#include "base/GameData.h"
#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Draw.h"

namespace korvalt::server {

namespace {

using namespace GameDataFindFortune;
using pb::SceActivityFindFortuneDig;

void follow(Player& player) {
    if (!isRunning(player, ActivityId::TreasureDig)) return;
    auto& digs = *player.mutable_digs();
    // The wait is measured from the latest free dig. For a player who has never dug, freestarttime
    // is 0, so the refill comes at once.
    if (digs.freenum() < freeNum && player.now() >= digs.freestarttime() + recoverTime)
        digs.set_freenum(freeNum);
    if (const int today = dateOf(player); digs.updatedate() != today) {
        digs.set_updatedate(today);
        // Discounts go by the date, not by a waiting time, and those left over from the day before
        // don't add up.
        digs.set_discountnum(discountNum);
    }
}

void payFor(Player& player, int kind) {
    auto& digs = *player.mutable_digs();
    switch (kind) {
        case SceActivityFindFortuneDig::Free:
            require(digs.freenum() > 0, Refusal::Impossible);
            digs.set_freenum(digs.freenum() - 1);
            return digs.set_freestarttime(player.now());
        case SceActivityFindFortuneDig::Gemx1:
            // Without discounts left the full price is due; otherwise one is used up for half of
            // it. Ten at once leave the discounts alone.
            if (digs.discountnum() == 0) return payGems(player, costGemx1);
            digs.set_discountnum(digs.discountnum() - 1);
            return payGems(player, costGemx1 / 2);
        case SceActivityFindFortuneDig::Gemx10:
            return payGems(player, costGemx10);
        default:
            require(false, Refusal::Impossible);
    }
}

bool isBest(const Row& prize) {
    constexpr int bestQuality = 4;
    // The type is checked first, so that ItemIndex is looked up in the Equipment table only for
    // equipment.
    return prize.text("ItemType") == "Equipment" &&
           tables().get("Equipment", prize.integer("ItemIndex")).integer("Quality") == bestQuality;
}

void dig(Player& player, const SceActivityFindFortuneDig& request, pb::SseActivityFindFortuneDig& answer) {
    requireRunning(player, ActivityId::TreasureDig);
    payFor(player, request.type());
    const std::vector<Row> prizes = tables().getAll("ActivityFindFortune");
    std::vector<Row> best;
    std::ranges::copy_if(prizes, std::back_inserter(best), isBest);
    const int number = request.type() == SceActivityFindFortuneDig::Gemx10 ? 10 : 1;
    for (int left = number; left > 0; --left) {
        // For ten, left runs from 10 to 1: nine draws from all prizes, and the last from the best
        // ones alone. A single dig also has left == 1, so the number must be checked too.
        const bool isSure = number > 1 && left == 1;  // the last of ten
        *answer.add_item() = itemOf(rewardsOf(drawPrize(player, isSure ? best : prizes)).front());
    }
    answer.set_type(request.type());
    answer.set_discountnum(player.digs().discountnum());
}

}  // namespace

// Digs for treasures: one a day is free, a few cost half, and ten at once are sure to find something good.
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SseActivityFindFortune&) {});
    rules.always(follow);
    rules.on(dig);
});

}  // namespace korvalt::server
