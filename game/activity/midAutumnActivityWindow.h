#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// The cakes of the moon supper, one an evening.
class midAutumnActivityWindow : public ActivityWindow {
public:
    midAutumnActivityWindow();

private:
    void refresh() override;
    void offer(const Row& cake) const;

    List<Row> cakes_;
};

}  // namespace korvalt
