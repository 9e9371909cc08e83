#pragma once

#include <optional>

#include "game/task/TaskDaily.h"
#include "game/task/TaskGrowth.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The player's tasks: growth missions, and daily affairs.
class TaskWindow : public BaseWindow {
public:
    // Scrolls to the given mission, for a player who comes back from working on it.
    explicit TaskWindow(int mission = 0);

    // What the guide points at.
    Widget* getCloseBtn() const { return find("Button_guanbi"); }
    Widget* getLastCollectBtn() const { return growth_ ? growth_->getLastCollectBtn() : nullptr; }

private:
    enum Tab { Growth = 1, Daily };

    void initPage(View page, int tab) override;
    void openedCallback() override;

    void refresh();
    void celebrate(const Row& task);

    int mission_;
    std::optional<TaskGrowth> growth_;
    std::optional<TaskDaily> daily_;
    bool celebrates_ = false;  // the pages stay as they are until the reward was seen
};

}  // namespace korvalt
