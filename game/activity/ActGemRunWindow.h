#pragma once

#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// Three days on which to buy gems, how many it were, and the way to buy them.
class ActGemRunWindow : public ActivityWindow {
public:
    ActGemRunWindow();

private:
    void refresh() override;

    List<int> days_;
};

}  // namespace korvalt
