#pragma once

#include <string>

#include "base/Table.h"
#include "ui/DialogManager.h"

namespace korvalt {

// The progress of a mission or a daily affair, and its rewards.
class TaskDetail : public Dialog {
public:
    struct About {
        std::string name;
        bool done = false;
        std::string progress;  // while it isn't done
        Row task;              // with the rewards
    };
    explicit TaskDetail(const About& about);

    // Closes the details of another task first.
    static void viewDetail(const About& about);
};

}  // namespace korvalt
