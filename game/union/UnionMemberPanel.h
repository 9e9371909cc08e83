#pragma once

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// Who belongs to the alliance, and who would like to.
class UnionMemberPanel : View, Watcher {
public:
    explicit UnionMemberPanel(const View& page);

    // Each time its tab is chosen.
    void load();
};

}  // namespace korvalt
