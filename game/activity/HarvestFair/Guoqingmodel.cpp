/*
 * Finds the free gift and the bargains in one table, where PresentType 0 marks the free one, and
 * takes either with an order whose answer updates the state.
 */
#include "game/activity/HarvestFair/Guoqingmodel.h"

#include <algorithm>

namespace korvalt {

Row HarvestFair::freeGift() {
    for (const Row row : DBCManager->getAll("HappyNationalDay"))
        if (row.integer("PresentType") == 0) return row;
    return {};
}

// Each day has its own bargain, in the order of the table.
Row HarvestFair::bargain(int daysAhead) const {
    // Counts down over the rows that aren't free: day 1 and daysAhead 1 give 2, so the third such
    // row is returned. Free rows don't count, as && stops before the decrement.
    int before = state().day() + daysAhead;
    for (const Row row : DBCManager->getAll("HappyNationalDay"))
        if (row.integer("PresentType") != 0 && before-- == 0) return row;
    return {};
}

bool HarvestFair::take(Take::NationalDayGiftType gift) {
    Take request;
    request.set_gifttype(gift);
    // The new count is fixed at sending. If 40 were sold then, the answer makes it 41, but a 45
    // that was told meanwhile stays.
    return orders.send(request, gift, [this, gift, sold = state().sellcnt() + 1] {
        change([&](State& fair) {
            if (gift == Take::FREE) return fair.set_cantakefreegift(false);
            fair.set_cantakevipgift(false);
            fair.set_sellcnt(std::max(fair.sellcnt(), sold));
        });
        thank();
    });
}

}  // namespace korvalt
