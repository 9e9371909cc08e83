#pragma once

#include <map>

#include "game/activity/ActivityWindow.h"
#include "game/activity/NewPlayerGrowModel.h"
#include "ui/List.h"

namespace korvalt {

// The growth plan: a ladder of gifts for the lord's level, and one for his power. Done steps are marked, and
// the open one shows what is missing.
class NewPlayerGrow : public ActivityWindow {
public:
    NewPlayerGrow();

private:
    struct Step {
        Row row;
        bool isOpen = false;  // the next one, or the last one when all are done
        friend int keyOf(const Step& step) { return step.row.integer("Id"); }
    };
    struct Page {
        List<Step> steps;
        int open = 0;  // the number of the step that the player was led to
    };

    void initPage(View page, int tab) override;
    void refresh() override;
    static void refresh(GrowthPlan::Ladder ladder, Page& page);

    std::map<GrowthPlan::Ladder, Page> pages_;
};

}  // namespace korvalt
