#pragma once

#include "base/Watcher.h"
#include "engine/Node.h"
#include "ui/List.h"

namespace korvalt {

// The ten who have brought home the most of a resource, and the player's own place. It slides over the
// "leaders" of its page and away again.
class RankList : Watcher {
public:
    explicit RankList(const View& page);

    void show(int resource);

private:
    struct Place {
        int id;  // from 1
        std::string name, alliance, amount;
    };

    void hide() const;
    void refresh() const;
    void showRewards() const;
    engine::Vec2 below() const;

    const View page_, panel_;
    const List<Place> list_;
    int resource_ = 0;
};

}  // namespace korvalt
