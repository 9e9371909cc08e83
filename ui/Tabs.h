#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/View.h"

namespace korvalt {

// A row of tabs, one of them chosen: the check boxes "CheckBox_1", "CheckBox_2" … of a panel.
class TabBar {
public:
    // Shows as many as there are captions; without captions as many as the panel has, as they are.
    void bind(View panel, const std::vector<std::string>& captions, std::function<void(int tab)> chosen);

    // Chooses as a tap does. A tap on the chosen tab does nothing. Numbers beyond the tabs are ignored.
    void choose(int tab);
    // No tab is chosen, and nobody is told.
    void chooseNone();
    // 0 before the first choice.
    int chosen() const { return chosen_; }
    int count() const { return static_cast<int>(tabs_.size()); }
    void setTip(int tab, int count) const;

private:
    void mark();

    std::vector<View> tabs_;
    std::function<void(int)> tell_;
    int chosen_ = 0;
};

}  // namespace korvalt
