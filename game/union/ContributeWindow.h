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
    void refresh() const;
    void showWay(bool asGems) const;

    const UnionModel::Resource resource_;
    const int building_;
};

}  // namespace korvalt
