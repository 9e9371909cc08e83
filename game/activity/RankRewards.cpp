/*
 * Fills five fixed panels with the rewards in the order given, hides the panels left over, and
 * leaves out rewards after the fifth.
 */
#include "game/activity/RankRewards.h"

#include "ui/Rewards.h"

namespace korvalt {

RankRewards::RankRewards(const std::vector<RankReward>& rewards, std::string_view note)
    : Dialog("yingling_guizexq", {.layer = Layer::Upper, .tapCloses = true}) {
    constexpr size_t places = 5;
    for (size_t i = 0; i < places; ++i) {
        const std::string panel = "Panel" + std::to_string(i + 1);
        show(panel, i < rewards.size());
        // With 3 rewards, panels 4 and 5 are hidden, and this skips them before rewards[3] would
        // be read.
        if (i >= rewards.size()) continue;
        const auto& [place, reward] = rewards[i];
        text(panel + "/place", place);
        text(panel + "/name", showReward(*this, panel + "/icon", reward).name);
        text(panel + "/count", "x" + shortNumber(reward.count));
    }
    text("Panel6", note);
}

}  // namespace korvalt
