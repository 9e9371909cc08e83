#pragma once

#include "base/Watcher.h"
#include "engine/ScrollView.h"
#include "ui/View.h"

namespace korvalt {

// The row of buttons for windows, along the lower edge. It has two pages, which a finger or the button at its
// end turns.
class BottomMenu : View, Watcher {
public:
    explicit BottomMenu(View screen);

    engine::ScrollView& container() const { return menu_; }

private:
    bool atEnd() const;
    void countMails() const;

    engine::ScrollView& menu_;
};

}  // namespace korvalt
