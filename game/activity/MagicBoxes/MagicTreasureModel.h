#pragma once

#include <vector>

#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Boxes with a prize in each. How many the player can buy in a day depends on his VIP level. Each also brings
// magic points, which buy other things.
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
    // Emitted with what was in the box.
    Signal<const pb::SseActivityVipMagicBoxBuy&> bought;
    bool exchange(const Row& offer);
};

inline ActivityModule<MagicBoxes> MagicTreasureModel;

}  // namespace korvalt
