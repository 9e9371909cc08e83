#pragma once

#include "base/Watcher.h"
#include "ui/List.h"

namespace korvalt {

// The hall and the technologies of the alliance, which its members raise by what they give. A row opens to
// what can be given today.
class UnionCityPanel : Watcher {
public:
    explicit UnionCityPanel(const View& page);

private:
    void refresh() const;

    List<int> buildings_;
};

}  // namespace korvalt
