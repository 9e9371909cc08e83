#pragma once

#include <string_view>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"

namespace korvalt {

// Calls the player to the activities: says whether something waits for him in a running one, and which one
// has its hours now. The main screen's column shows both. Once a day it opens the news.
class ActivityManager : Watcher {
public:
    ActivityManager();

    bool isFlash() const { return flashes_; }
    static bool flashesFor(const Row& row);
    // A row of the table "Activity", or an empty one.
    const Row& quick() const { return quick_; }
    // Whether the player hasn't seen that one yet today.
    bool isQuickNew() const { return isQuickNew_; }
    void openQuick();

    static void openActivity(const Row& row);

    // Emitted when any of the above has changed.
    Signal<> changed;

    void restoreOriginal();

    // By this name it is remembered that the player has had the news today.
    static constexpr std::string_view dailyNews = "news";

private:
    void load();
    void check();
    void checkHours();
    void openDaily();
    static void openNews();

    bool flashes_ = false, isQuickNew_ = false;
    Row quick_;
    bool hasEntered_ = false;  // and nothing has opened by itself since
    bool newsWait_ = false;    // for the end of the guide
    Subscription opening_;
};

inline constinit Module<ActivityManager> ActivitiesManager;

}  // namespace korvalt
