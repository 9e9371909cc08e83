#pragma once

#include "base/Watcher.h"
#include "state/UnionData.h"
#include "ui/List.h"

namespace korvalt {

// Finds alliances by a part of their name.
class UnionSearchPanel : Watcher {
public:
    explicit UnionSearchPanel(const View& page);

private:
    List<UnionModel::Summary> found_;
};

}  // namespace korvalt
