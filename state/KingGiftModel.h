#pragma once

#include "base/Module.h"
#include "base/Table.h"
#include "protocol/activity.pb.h"
#include "state/TimedActivity.h"

namespace korvalt {

// Rewards for the gems that are paid in one day, for anything: the rows of "KingsGift".
class KingsThanks : public ToldActivity<pb::SseActivityUseGem> {
public:
    KingsThanks();

    static constexpr int id = 4;

    bool isFlash() const override;
    Goal goal(const Row& tier) const;
    void load() const;
    bool take(int tier);
};

inline constinit Module<KingsThanks> KingGiftModel;

}  // namespace korvalt
