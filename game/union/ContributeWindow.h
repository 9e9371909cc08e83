#pragma once

#include "state/UnionData.h"
#include "ui/Dialog.h"

namespace korvalt {

// A gift to the alliance: paid in a resource, or in gems for more. One follows the other until the day's
// last.
class ContributeWindow : public Dialog {
public:
    // The building is the hall or a technology, as UnionData counts them.
    ContributeWindow(UnionModel::Resource resource, int building);

private:
    void refresh();
    void showWay(bool asGems);

    const UnionModel::Resource resource_;
    const int building_;
    double costs_[2] = {};  // that were shown last, in the resource and in gems
};

}  // namespace korvalt
