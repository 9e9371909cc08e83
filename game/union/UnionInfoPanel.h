#pragma once

#include <optional>
#include <string>

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// Tells about the alliance, with its notice. The owner can write the notice right here.
class UnionInfoPanel : View, Watcher {
public:
    explicit UnionInfoPanel(const View& page);

private:
    void refresh();
    void showNotice();
    void leave() const;

    std::optional<std::string> written_;  // a notice that hasn't been sent to the server yet
};

}  // namespace korvalt
