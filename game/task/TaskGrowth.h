#pragma once

#include <vector>

#include "base/Table.h"
#include "game/task/TaskManager.h"
#include "ui/Dialog.h"
#include "ui/List.h"

namespace korvalt {

// The page of the growth missions, in groups. What is done can be collected; from the others the player goes
// to where he can work on them.
class TaskGrowth {
public:
    TaskGrowth(const View& page, Dialog& window, int mission);

    void refresh();
    // The next refresh() scrolls to what can be collected, as the first one does.
    void seekDone() { seeksDone_ = true; }

    // What the guide points at: the first mission of the last group stands lowest.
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
    int sought_;  // what the first refresh() scrolls to instead
    bool seeksDone_ = true;
};

}  // namespace korvalt
