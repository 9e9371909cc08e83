#pragma once

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// The hall and the technologies of the alliance, which its members raise by what they give.
class UnionCityPanel : View, Watcher {
public:
    explicit UnionCityPanel(const View& page);
};

}  // namespace korvalt
