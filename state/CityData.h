#pragma once

#include <algorithm>
#include <map>
#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "state/ActionQueue.h"
#include "state/Buildings.h"

namespace pb {
class SseCity;
class SseCityUpdate;
}  // namespace pb

namespace korvalt {

// A building or a field.
struct Construction {
    int id = 0;
    Building type = Building::None;
    int level = 0;
};

// The player's city: what stands in it, and what is being built.
class CityModel : public Watcher {
public:
    CityModel();

    // The highest level when there are several, as with fields. 0 when there is none.
    int level(Building type) const;
    // Where a table asks for the level of the barracks, the higher of the two counts.
    int barracks() const { return std::max(level(Building::Barrack), level(Building::Barrack2)); }
    // What stands there. A building that isn't built yet has level 0, an empty plot no type either.
    Construction at(int id) const;
    // The fields of a kind that have reached a level.
    int count(Building field, int minimumLevel = 0) const;
    // What has been built, in the order of lists: the lowest level first, and within a level the most
    // important building first.
    std::vector<Construction> built() const;

    // Whether the castle is high enough for it. The alliance hall and the campaign are open from the start.
    bool unlocked(Building type) const;
    bool isTopLevel(int id) const;
    // What the next level costs, needs and gives; empty at the top.
    Row nextLevel(int id) const;
    // The seconds that it takes, with the help of research.
    int upgradeTime(int id) const;
    // Whether the player has what the next level costs and needs.
    bool canUpgrade(int id) const;

    // What is being built or upgraded, by construction id.
    const ActionQueue<>& actions() const { return actions_; }

    // How much can be built at the same time.
    int queues() const { return queues_; }
    bool hasAllQueues() const;

    // These ask the server, and the city changes with its answer. False when nothing was sent, since the same
    // order is under way or there is no connection.
    bool build(int plot, Building field);
    bool upgrade(int id);
    bool cancel(int id);
    bool demolish(int plot);
    bool speedUp(int id);
    bool buyQueue();

    // The server has sent the whole city, after a login or a stay in the background. `changed` follows.
    Signal<> loaded;
    // Something of the above has changed.
    Signal<> changed;
    // This building has just reached its new level. Comes after `changed`.
    Signal<const Construction&> finished;

    // Keys are the ids of constructions; 0 is for buying a queue.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseCity& message);
    void update(const pb::SseCityUpdate& message);

    std::map<int, Construction> constructions_;
    ActionQueue<> actions_;
    int queues_ = 0;
};

inline constinit Module<CityModel> CityData;

}  // namespace korvalt
