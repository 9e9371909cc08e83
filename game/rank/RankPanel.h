#pragma once

#include "game/rank/RankData.h"
#include "ui/List.h"
#include "ui/Pager.h"

namespace korvalt {

// One ranking, in pages. Each page also has the player's own row; a tap on it turns to the page with his
// rank.
class RankPanel : Watcher {
public:
    RankPanel(const View& page, Ranking ranking);

private:
    void load();
    void refresh();
    void showLord(const ListRow& row, const RankEntry& entry);
    void showGeneralOf(const View& row, const RankEntry& entry) const;

    const Ranking ranking_;
    const View page_;
    const List<RankEntry> list_;
    Pager pages_;
};

}  // namespace korvalt
