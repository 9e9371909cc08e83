#pragma once

#include <map>
#include <utility>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "state/ActionQueue.h"

namespace pb {
class SseTechnology;
class SseTechnologyUpdate;
class SseTechnology_Technology;
}  // namespace pb

namespace korvalt {

enum class Technology {
    ProduceWood = 1,
    ArcherHp,
    ArcherAttack,
    ProduceStone,
    InfantryHp,
    InfantryAttack,
    ProduceIron,
    CavalryHp,
    CavalryAttack,
    ProduceFood,
    MachineHp,
    MachineAttack,
    Architecture,
    ProduceGold,
    Storage,
    BattleExp,
    March,
    SoilderCall,
};

// What the player has researched, and what the academy is researching.
class TechnologyModel : public Watcher {
public:
    TechnologyModel();

    int level(Technology type) const;
    // What that level costs, needs and gives; level 0 reads level 1. Empty above the top level.
    Row row(Technology type, int level) const;
    // What the player's level gives. Above the top level, the top level counts.
    Row row(Technology type) const;
    Row nextLevel(Technology type) const { return row(type, level(type) + 1); }
    bool isTopLevel(Technology type) const { return !nextLevel(type); }
    // Whether the academy is high enough for it.
    bool unlocked(Technology type) const;
    // In the academy's order.
    std::vector<Technology> all() const;

    // Its bonus in percent.
    double effect(Technology type) const;
    // The seconds that the academy takes for the next level.
    int researchTime(Technology type) const;
    // How long it takes to build something, with the help of research; `seconds` is the time without it.
    double buildingTime(double seconds) const;

    // What is being researched or waits for it; the id is the technology.
    const ActionQueue<>& actions() const { return actions_; }

    bool develop(Technology type);
    bool cancel(Technology type);
    bool speedUp(Technology type);

    // Something of the above has changed.
    Signal<> changed;
    // This research is done.
    Signal<Technology> finished;

    // Keys are the numbers of technologies.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseTechnology& message);
    void update(const pb::SseTechnologyUpdate& message);
    void keep(const pb::SseTechnology_Technology& entry);

    std::map<Technology, int> levels_;
    ActionQueue<> actions_;
    mutable std::map<std::pair<int, int>, Row> rows_;  // by technology and level
};

inline constinit Module<TechnologyModel> TechnologyData;

}  // namespace korvalt
