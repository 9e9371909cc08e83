#pragma once

#include <functional>
#include <map>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Module.h"
#include "state/WorldData.h"

namespace korvalt {

// What the player has marked on the world map. The device keeps it.
class MarkModel {
public:
    struct Mark {
        WorldTarget target;
        bool enabled = true;  // false: the lord has moved away
    };

    std::vector<Mark> cities() { return list(true); }
    std::vector<Mark> resourcePoints() { return list(false); }
    // Replaces an earlier mark on the same tile.
    void add(const WorldTarget& target);
    void remove(const WorldTarget& target);
    // Called when the lord of that uid has moved away.
    void gray(std::string_view uid);
    // For orders about a lord, as the last argument of OneAtATime::send(): if the server refuses because he
    // has moved away, his mark turns grey.
    std::function<void(int)> missIfGone(const WorldTarget& target);

    Signal<> changed;

    void restoreOriginal();

private:
    using Key = std::pair<bool, Tile>;  // whether it is a city
    static Key keyOf(const WorldTarget& target) { return {target.isCity(), target.tile}; }

    std::vector<Mark> list(bool cities);
    void load();
    void write();

    std::map<Key, Mark> marks_;
    bool isLoaded_ = false;
};

inline constinit Module<MarkModel> CollectData;

inline int keyOf(const MarkModel::Mark& mark) {
    return mark.target.tile.y * WorldModel::size + mark.target.tile.x;
}

}  // namespace korvalt
