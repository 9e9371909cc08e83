/*
 * Counts the boxes that may still be bought, splits one table into prizes and offers, and sends
 * purchases and exchanges. Both orders start from the points held at sending and write the new
 * balance when the answer comes. They share key 0.
 */
#include "game/activity/MagicBoxes/MagicTreasureModel.h"

#include <algorithm>

#include "state/VipData.h"

namespace korvalt {
namespace {

std::vector<Row> rowsOf(int type) {
    // The filter works on a vector of its own, so the other type's rows stay in the table.
    std::vector<Row> rows = DBCManager->getAll("MagicBox");
    std::erase_if(rows, [type](const Row& row) { return row.integer("Type") != type; });
    return rows;
}

}  // namespace

int MagicBoxes::boxesLeft() const {
    // The table counts the levels from 1, players see them from 0.
    const Row row = DBCManager->reached("MagicBoxVip", VipData->level() + 1);
    // A limit of 5 with 3 bought leaves 2. With more bought than the limit, the result is 0 and
    // not negative.
    return std::max(row.integer("Times") - state().buycount(), 0);
}

std::vector<Row> MagicBoxes::boxContents() const { return rowsOf(0); }
std::vector<Row> MagicBoxes::magicOffers() const { return rowsOf(1); }

bool MagicBoxes::buy() {
    // With 30 points at sending and 5 in the answer the balance becomes 35, even if a newer state
    // was told in between. The signal goes out before the change, so listeners hear of the prize
    // first.
    return orders.send(pb::SceActivityVipMagicBoxBuy(), 0,
                       [this, magic = magicPoints(),
                        count = state().buycount() + 1](const pb::SseActivityVipMagicBoxBuy& answer) {
                           bought.emit(answer);
                           change([&](State& boxes) {
                               boxes.set_magic(magic + answer.magic());
                               boxes.set_buycount(count);
                           });
                       });
}

bool MagicBoxes::exchange(const Row& offer) {
    pb::SceActivityVipMagicBoxExchange request;
    request.set_id(offer.integer("Id"));
    // An offer for 20 out of 50 points leaves 30. The caller sees to it that the points suffice,
    // as ExRewardWindow does when it enables an offer.
    return orders.send(request, 0, [this, left = magicPoints() - offer.integer("MagicCost")] {
        change([left](State& boxes) { boxes.set_magic(left); });
        thank(phrase("KV_MAGIC_EXCHG_OK"));
    });
}

}  // namespace korvalt
