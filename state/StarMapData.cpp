#include "state/StarMapData.h"

#include <cmath>

#include "net/Transport.h"
#include "protocol/starmap.pb.h"

namespace korvalt {
namespace {

constexpr int generals = 2, soldiers = 3;  // whom an effect is for

}  // namespace

StarMapModel::StarMapModel() {
    hold(Transport->on<pb::SseStarMap>([this](const pb::SseStarMap& message) {
        restoreOriginal();
        currentStar_ = message.currentid();
        starStones_ = message.starstone();
        for (const auto& effect : message.effect())
            effects_[{effect.target(), effect.type()}] += effect.val();
        changed.emit();
    }));
}

int StarMapModel::effect(int target, int type) const {
    const auto found = effects_.find({target, type});
    if (found == effects_.end()) return 0;
    return static_cast<int>(std::floor(static_cast<double>(found->second) / 10000 + 0.5));
}

StarMapModel::GeneralBonus StarMapModel::generalBonus() const {
    return {effect(generals, 1), effect(generals, 2), effect(generals, 3), effect(generals, 4),
            effect(generals, 5)};
}

SoldierBonus StarMapModel::soldierBonus(int arm) const {
    return {.hp = static_cast<double>(effect(soldiers, 2 * arm)),
            .attack = static_cast<double>(effect(soldiers, 2 * arm - 1))};
}

void StarMapModel::restoreOriginal() {
    currentStar_ = starStones_ = 0;
    effects_.clear();
}

}  // namespace korvalt
