#pragma once

#include <vector>

#include "base/Table.h"
#include "game/task/TaskManager.h"
#include "ui/Dialog.h"
#include "ui/List.h"

namespace korvalt {

// The page of the growth missions, in groups. The player collects the rewards of those that are done. The
// others have a button that leads to where he can work on them.
class TaskGrowth {
public:
    TaskGrowth(const View& page, Dialog& window, int mission);

    void refresh();
    // Lets the next refresh() scroll to the missions that can be collected, as the first one does.
    void seekDone() { seeksDone_ = true; }

    // What the guide points at: the last row, which is the first mission of the last group.
    Widget* getLastCollectBtn() const { return list_.row(list_.count()).find("getBtn"); }

private:
    // A mission, or the title of its group.
    struct Line {
        int group = 0;
        Row mission = {};

        friend int keyOf(const Line& line) { return line.mission.integer("Id", line.group); }
    };

    void showPlace(const std::vector<Line>& lines);
    void fill(const ListRow& row, const Row& mission) const;
    void collect(const Row& mission) const;
    void go(const Row& mission, const MissionPlace& place) const;

    Dialog& window_;
    List<Line> list_;
    int sought_;  // the mission to which the first refresh() scrolls instead
    bool seeksDone_ = true;
};

}  // namespace korvalt
