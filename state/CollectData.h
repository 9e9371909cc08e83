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
    // In place of what was marked there.
    void add(const WorldTarget& target);
    void remove(const WorldTarget& target);
    // The lord of that uid is no longer where he was.
    void gray(std::string_view uid);
    // For whoever orders something about a lord, as the last argument of OneAtATime::send(): the server may
    // refuse because he is gone.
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
