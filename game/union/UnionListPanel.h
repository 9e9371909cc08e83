#pragma once

#include <vector>

#include "base/Watcher.h"
#include "state/UnionData.h"
#include "ui/List.h"
#include "ui/Pager.h"

namespace korvalt {

// All alliances by rank, in pages from the server.
class UnionListPanel : Watcher {
public:
    explicit UnionListPanel(const View& page);

    // Asks for the page that the player has looked at last.
    void load() const;

private:
    void show(const std::vector<UnionModel::Summary>& alliances, int number);

    List<UnionModel::Summary> alliances_;
    Pager pages_;
};

}  // namespace korvalt
