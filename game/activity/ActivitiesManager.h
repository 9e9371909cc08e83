#pragma once

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"

namespace korvalt {

// Calls the player to the activities: says whether something waits for him in one that runs, and which one
// has its hours now. The main screen's column shows both.
class ActivityManager : Watcher {
public:
    ActivityManager();

    bool isFlash() const { return flashes_; }
    static bool getItemFlash(const Row& row);
    // A row of the table "Activity", or an empty one.
    const Row& quick() const { return quick_; }
    // It wasn't seen yet today.
    bool isQuickNew() const { return isQuickNew_; }
    void openQuick();

    static void openActivity(const Row& row);

    // Any of the above.
    Signal<> changed;

    void restoreOriginal();

private:
    void enter();
    void check();
    void checkHours();

    bool flashes_ = false, isQuickNew_ = false;
    Row quick_;
};

inline constinit Module<ActivityManager> ActivitiesManager;

}  // namespace korvalt
