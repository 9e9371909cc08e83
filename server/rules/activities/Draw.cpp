/*
 * One roll over the sum of all "Chance" values picks the row, and its rewards are given before it
 * is returned.
 */
#include "server/rules/activities/Draw.h"

#include "server/Chance.h"
#include "server/rules/Items.h"

namespace korvalt::server {

Row drawPrize(Player& player, const std::vector<Row>& prizes) {
    int all = 0;
    for (const Row prize : prizes) all += prize.integer("Chance");
    int luck = roll(player, all);
    for (const Row prize : prizes) {
        // With chances 10 and 30, a roll of 12 leaves 2 and then -28, so the second row wins.
        luck -= prize.integer("Chance");
        if (luck >= 0) continue;
        giveRewards(player, prize);
        return prize;
    }
    return {};
}

}  // namespace korvalt::server
