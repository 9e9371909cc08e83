#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "base/Watcher.h"
#include "state/General.h"
#include "ui/List.h"

namespace korvalt {

// Dismisses many generals at once. The player adds all idle ones of a quality, and takes single ones out
// again. It covers the page of his generals as long as it exists.
class ExilePanel : public Watcher {
public:
    ExilePanel(const View& page, std::function<void()> goBack);
    ~ExilePanel() { panel_.root().remove(); }

private:
    void add(std::string_view quality);
    void keep(int general);
    void refresh();
    void dismiss() const;

    View panel_;
    List<General> tiles_;
    std::vector<General> leaving_;  // in the order in which they were added
};

}  // namespace korvalt
