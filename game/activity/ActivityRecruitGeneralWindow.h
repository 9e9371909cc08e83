#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// Gifts for recruiting generals today, and the way to the tavern.
class ActivityRecruitGeneralWindow : public ActivityWindow {
public:
    ActivityRecruitGeneralWindow();

private:
    void refresh() override;

    List<Row> tasks_;
};

}  // namespace korvalt
