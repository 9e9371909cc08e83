#pragma once

#include "state/UnionData.h"
#include "ui/Dialog.h"

namespace korvalt {

// Gives something to the alliance: a resource, or gems, which count for more. The window stays open for
// further gifts, up to the day's limit.
class ContributeWindow : public Dialog {
public:
    // The building is the hall or a technology, as UnionData counts them.
    ContributeWindow(UnionModel::Resource resource, int building);

private:
    void refresh();
    void showWay(bool asGems);

    const UnionModel::Resource resource_;
    const int building_;
    double costs_[2] = {};  // the prices that were shown last, in the resource and in gems
};

}  // namespace korvalt
