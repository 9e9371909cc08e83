/*
 * Sorts the rows of "MagicBox" into prizes of the lottery (`Type` 0) and offers for exchange (1),
 * counts how many purchases the player's VIP level leaves today's state, and sends the order to
 * exchange. A granted exchange is told to the player by a floating message.
 */
#include "state/MagicTreasureModel.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "state/VipData.h"

namespace korvalt {
namespace {

std::vector<Row> rowsOf(int type) {
    // Works on a copy, so the table itself keeps its rows.
    std::vector<Row> rows = DBCManager->getAll("MagicBox").rows();
    std::erase_if(rows, [type](const Row& row) { return row.integer("Type") != type; });
    return rows;
}

}  // namespace

MagicBoxes::MagicBoxes() : ToldActivity("MagicTreasureModel") {
    hold(Transport->on<pb::SseActivityVipMagicBoxExchange>(
        [](const pb::SseActivityVipMagicBoxExchange& answer) {
            if (answer.result() == 0) AlertMsg->showFloatMsg(text("KV_MAGIC_EXCHG_OK"));
        }));
}

int MagicBoxes::getRestCount() const {
    // The table counts the levels from 1, players see them from 0.
    const Row row = DBCManager->get("MagicBoxVip", VipData->level() + 1);
    // Never below 0, even if more was bought than the level allows.
    return std::max(row.integer("Times") - state().buycount(), 0);
}

std::vector<Row> MagicBoxes::getLotteryDatas() const { return rowsOf(0); }
std::vector<Row> MagicBoxes::getExchgDatas() const { return rowsOf(1); }

bool MagicBoxes::exchange(const Row& offer) {
    pb::SceActivityVipMagicBoxExchange request;
    request.set_id(offer.integer("Id"));
    return orders.send(request);
}

}  // namespace korvalt
