#pragma once

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// Founds an alliance, for gold.
class UnionCreatePanel : View, Watcher {
public:
    explicit UnionCreatePanel(const View& page);

private:
    void refresh() const;
    void create() const;
};

}  // namespace korvalt
