#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// Gems for the first deeds of a new lord, and how many of them he has.
class ActivityLimitWarWindow : public ActivityWindow {
public:
    ActivityLimitWarWindow();

private:
    void postInit() override;
    void refresh() override;

    List<Row> deeds_;
};

}  // namespace korvalt
