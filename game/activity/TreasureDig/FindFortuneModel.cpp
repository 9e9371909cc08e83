/*
 * Prices the digs, works out when the next free one is due, and sends the digs to the server. An
 * answer first goes out as found, with its prizes, and then updates the numbers in the state.
 */
#include "game/activity/TreasureDig/FindFortuneModel.h"

#include "base/GameData.h"
#include "base/ServerTimeData.h"
#include "state/ToldRewards.h"

namespace korvalt {

using namespace GameDataFindFortune;

int TreasureDig::price(Kind kind) const {
    if (kind == pb::SceActivityFindFortuneDig::Free) return 0;
    if (kind == pb::SceActivityFindFortuneDig::Gemx10) return costGemx10;
    // Only the single dig is ever halved, and whole numbers round down: 25 would become 12.
    return state().discountnum() > 0 ? costGemx1 / 2 : costGemx1;
}

std::int64_t TreasureDig::nextFree() const {
    return state().freenum() >= freeNum ? 0 : std::int64_t{state().freestarttime()} + recoverTime;
}

bool TreasureDig::dig(Kind kind) {
    pb::SceActivityFindFortuneDig request;
    request.set_type(kind);
    const auto now = static_cast<int>(ServerTimeData->serverNowTimeS());
    // The count left and the time are fixed when the request goes out. With 2 free digs the answer
    // sets 1, even if the server has told the new state meanwhile; subtracting then would count
    // the dig twice.
    return orders.send(
        request, 0,
        [this, kind, now, left = state().freenum() - 1](const pb::SseActivityFindFortuneDig& answer) {
            found.emit({kind, toldRewards(answer.item())});
            change([&](State& digs) {
                digs.set_discountnum(answer.discountnum());
                // Paid digs leave the free count and its clock as they are.
                if (kind != pb::SceActivityFindFortuneDig::Free) return;
                digs.set_freenum(left);
                digs.set_freestarttime(now);
            });
        });
}

}  // namespace korvalt
