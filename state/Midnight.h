#pragma once

#include "base/Observer.h"

namespace korvalt {

// A new day has begun during the game, and with it what is counted by the day begins anew. Not every server
// tells that. So models with such counts listen to this: they report a change, or ask the server.
inline constexpr Event<> newDay{"newDay"};

class DayWatch {
public:
    DayWatch() { look(); }

private:
    void look();

    int today_ = 0;  // 0 while nobody plays
    Subscription next_;
};

}  // namespace korvalt
