#pragma once

#include <vector>

#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Boxes with something in them, so many a day by VIP level. Each brings magic points, which buy other things.
class MagicBoxes : public ToldActivity<pb::SseActivityVipMagicBox> {
public:
    MagicBoxes() : ToldActivity("MagicTreasureModel") {}

    int magicPoints() const { return state().magic(); }
    // Boxes that may still be bought.
    int boxesLeft() const;
    // What may be in a box, and what magic points buy: rows of "MagicBox".
    std::vector<Row> boxContents() const;
    std::vector<Row> magicOffers() const;

    void load() override { ask(pb::SceActivityVipMagicBoxInit()); }
    bool buy();
    // What was in it.
    Signal<const pb::SseActivityVipMagicBoxBuy&> bought;
    bool exchange(const Row& offer);
};

inline ActivityModule<MagicBoxes> MagicTreasureModel;

}  // namespace korvalt
