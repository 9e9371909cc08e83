#pragma once

#include <vector>

#include "base/Watcher.h"
#include "game/union/SubPages.h"
#include "state/UnionData.h"
#include "ui/List.h"
#include "ui/Pager.h"

namespace korvalt {

// What has happened in the alliance, and its rank among all alliances. The server sends both in pages.
class UnionNewsPanel : Watcher {
public:
    explicit UnionNewsPanel(const View& page);

    // Call it each time the tab is chosen.
    void load();

private:
    using LogEntry = UnionModel::LogEntry;
    using Summary = UnionModel::Summary;

    void askForLog() const;
    void askForAlliances() const;
    void showLog(const std::vector<LogEntry>& entries, int all);
    void showAlliances(const std::vector<Summary>& alliances, int all);

    SubPages pages_;
    List<LogEntry> log_;
    List<Summary> alliances_;
    Pager logPages_, alliancePages_;
};

}  // namespace korvalt
