#pragma once

#include "base/Module.h"
#include "base/Watcher.h"
#include "ui/Loading.h"

namespace korvalt {

// Lets the player see that answers are awaited: counts the tracked requests that have left, and their
// answers.
class RequestCounter : Watcher {
public:
    RequestCounter();

    // Counting begins with the first login, and anew with each further one.
    void init();
    void reset();

private:
    void sent();
    void back();
    void waitForAnswer();

    bool enabled_ = false;
    int count_ = 0;
    Subscription fallback_;
    RequestLoading overlay_;
};

inline constinit Module<RequestCounter> RequestManager;

}  // namespace korvalt
