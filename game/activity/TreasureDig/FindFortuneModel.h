#pragma once

#include <cstdint>

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Digs for treasures. One is free, and again after a while. A few each day cost half, and ten can be bought
// at once.
class TreasureDig : public ToldActivity<pb::SseActivityFindFortune> {
public:
    using Kind = pb::SceActivityFindFortuneDig::DigType;

    TreasureDig() : ToldActivity("FindFortuneModel") {}

    // In gems.
    int price(Kind kind) const;
    // When there will be a free dig again; 0 when there is one.
    std::int64_t nextFree() const;
    bool dig(Kind kind);
    struct Found {
        Kind kind;
        std::vector<Reward> prizes;
    };
    Signal<const Found&> found;
};

inline ActivityModule<TreasureDig> FindFortuneModel;

}  // namespace korvalt
