#pragma once

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// What has happened in the alliance, and how it stands among all others.
class UnionNewsPanel : View, Watcher {
public:
    explicit UnionNewsPanel(const View& page);

    // Each time its tab is chosen.
    void load();
};

}  // namespace korvalt
