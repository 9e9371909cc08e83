/*
 * Finds the gifts of a timed activity in the table "HappyNationalDay", where a `PresentType` of 0
 * marks the free one, and sends the orders to load and to take them.
 */
#include "state/Guoqingmodel.h"

#include "base/DBCManager.h"

namespace korvalt {

HarvestFair::HarvestFair() : ToldActivity("Guoqingmodel") { thankFor<pb::SseActivityNationalDayGiftTake>(); }

Row HarvestFair::freeGift() {
    for (const Row row : DBCManager->getAll("HappyNationalDay"))
        if (row.integer("PresentType") == 0) return row;
    return {};
}

// Each day has its own, in the order of the table.
Row HarvestFair::bargain(int daysAhead) const {
    int before = state().day() + daysAhead;
    // Free rows don't count. On day 1 with `daysAhead` 1, two bargains are passed over and the
    // third is returned; past the last, an empty row.
    for (const Row row : DBCManager->getAll("HappyNationalDay"))
        if (row.integer("PresentType") != 0 && before-- == 0) return row;
    return {};
}

void HarvestFair::load() const { Transport->Send(pb::SceActivityNationalDayGiftLoad()); }

bool HarvestFair::take(Take::NationalDayGiftType gift) {
    Take request;
    request.set_gifttype(gift);
    return orders.send(request, gift);
}

}  // namespace korvalt
