#pragma once

#include "base/Watcher.h"
#include "state/GeneralData.h"
#include "ui/View.h"

namespace korvalt {

// The page of the tavern where generals are found: free of charge now and then, else for a card, else for
// gems.
class RecruitPanel : View, Watcher {
public:
    explicit RecruitPanel(const View& page);

private:
    void refresh();
    void recruit(int tier);

    static GeneralModel::Payment payment(int tier);
};

}  // namespace korvalt
