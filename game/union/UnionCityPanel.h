#pragma once

#include "base/Watcher.h"
#include "ui/List.h"

namespace korvalt {

// The hall and the technologies of the alliance. Its members raise them with gifts. An opened row shows what
// the player can give today.
class UnionCityPanel : Watcher {
public:
    explicit UnionCityPanel(const View& page);

private:
    void refresh() const;

    List<int> buildings_;
};

}  // namespace korvalt
