#pragma once

#include <string>

#include "base/Table.h"
#include "ui/DialogManager.h"

namespace korvalt {

// Tells how far a mission or a daily affair is, and what it brings.
class TaskDetail : public Dialog {
public:
    struct About {
        std::string name;
        bool done = false;
        std::string progress;  // while it isn't done
        Row task;              // with the rewards
    };
    explicit TaskDetail(const About& about);

    // In place of the last one.
    static void viewDetail(const About& about);
};

}  // namespace korvalt
