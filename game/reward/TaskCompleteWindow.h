#pragma once

#include <functional>
#include <vector>

#include "ui/Dialog.h"
#include "ui/Rewards.h"

namespace korvalt {

// Says with a burst that something is done, and what it has brought. It closes by itself, or at a tap.
//     TaskCompleteWindow::tellRewards(rewardsOf(mission));
class TaskCompleteWindow : public Dialog {
public:
    // Shows the rewards of a task or the like, but no more than four. The function is called once it has
    // closed.
    static void tellRewards(std::vector<Reward> rewards, std::function<void()> onClose = {});

    TaskCompleteWindow(const std::vector<Reward>& rewards, std::function<void()> onClose);

private:
    void closeCallback() override {
        if (onClose_) onClose_();
    }

    const std::function<void()> onClose_;
};

}  // namespace korvalt
