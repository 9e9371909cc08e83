#pragma once

#include <optional>
#include <string>

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// What the alliance is and says of itself. The owner writes its notice in place.
class UnionInfoPanel : View, Watcher {
public:
    explicit UnionInfoPanel(const View& page);

private:
    void refresh();
    void showNotice();
    void leave() const;

    std::optional<std::string> written_;  // a notice that the server hasn't been told of
};

}  // namespace korvalt
