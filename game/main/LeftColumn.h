#pragma once

#include <map>
#include <set>
#include <string_view>

#include "base/Config.h"
#include "base/Module.h"
#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// The column of shortcuts at the left edge, with signs for whatever is waiting there. Shortcuts that the
// player doesn't have yet leave no gap.
class LeftColumn : Watcher {
public:
    LeftColumn();

    // Sets the screen on which the column is shown from now on.
    void show(View screen);
    void restoreOriginal();

    // What the guide points at.
    Widget& getTaskButton() const;

private:
    void refresh();
    void arrange();
    void countTasks(int done);
    void pointAtTasks(bool points);
    void tellNews(std::string_view button);

    View column_;
    std::set<std::string_view> shown_;  // shortcuts
    int tasksDone_ = 0;
    std::set<std::string_view> news_;                             // buttons whose news the player hasn't seen
    std::map<std::string_view, engine::Handle<Widget>> windows_;  // opened by these buttons
    Subscription pointing_;                                       // the time until the arrow appears
    bool points_ = false, hasPointed_ = false;                    // arrow at the tasks: now, since the login
};

inline constinit Module<LeftColumn> UILeftLayer;

}  // namespace korvalt
