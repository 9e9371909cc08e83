#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// What the gems bring that are paid today, for anything.
class KingGift : public ActivityWindow {
public:
    KingGift();

private:
    void refresh() override;

    List<Row> tiers_;
};

}  // namespace korvalt
