#include "server/rules/StarMap.h"

namespace korvalt::server {

namespace {

constexpr int firstStar = 10001;

void begin(Player&, pb::SseStarMap& map) { map.set_currentid(firstStar); }

}  // namespace

void addStarMapRules(Rules& rules) { rules.begin(begin); }

void gainStarStones(Player& player, int stones) {
    pb::SseStarMap& map = *player.mutable_star_map();
    map.set_starstone(map.starstone() + stones);
}

}  // namespace korvalt::server
