#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// Three meals, one of which can be taken for the gems that are bought today.
class ActDayChargeWindow : public ActivityWindow {
public:
    ActDayChargeWindow();

private:
    void refresh() override;

    List<Row> meals_;
};

}  // namespace korvalt
