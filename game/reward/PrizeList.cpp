/*
 * Lays out the prizes in lines that wrap, then fits the panel's height to them, so fitHeight has
 * to come after flow.
 */
#include "game/reward/PrizeList.h"

#include "ui/Rewards.h"

namespace korvalt {

PrizeList::PrizeList(const std::string& title, const std::vector<Reward>& prizes)
    : Dialog("haoli_xiangqing_1", {.layer = Layer::Upper}) {
    text("titleLabel", title);
    text("getLabel", phrase("KV_LOGIN_REWARD_PROMPT"));
    showRewards(view("prizes"), prizes, "Label");
    flow("prizes", 12, 12);
    fitHeight("contentPanel", "prizes");
    onClick("mangban", [this] { close(); });
}

}  // namespace korvalt
