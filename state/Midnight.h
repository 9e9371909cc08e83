#pragma once

#include "base/Observer.h"

namespace korvalt {

// Another day has begun for whoever plays. Not every server says so, but what is counted by the day is
// another number now: models that hold such counts tell that they have changed, or ask for them.
inline constexpr Event<> newDay{"newDay"};

class DayWatch {
public:
    DayWatch() { look(); }

private:
    void look();

    int today_ = 0;  // while somebody plays
    Subscription next_;
};

}  // namespace korvalt
