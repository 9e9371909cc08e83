#pragma once

#include <cstdint>
#include <vector>

#include "base/Module.h"
#include "base/ServerTimeData.h"
#include "base/Watcher.h"

namespace pb {
class SseBuff_Buff;
}

namespace korvalt {

// The kinds of buffs, by the numbers that the server and the tables of items use.
enum class BuffType {
    March = 1,
    ProduceFood,
    ProduceWood,
    ProduceStone,
    ProduceIron,
    ProduceGold,
    AttackImunity,  // nobody can attack the city
    InfantryAttack,
    ArcherAttack,
    CavalryAttack,
    MarhineAttack,
    DecreaseHarmArmy,
    ProduceAll,
    ForceAttack,  // the player may attack protected cities
};

struct Buff {
    BuffType type;
    int effect = 0;            // percent
    std::int64_t expires = 0;  // server seconds

    int secondsLeft() const { return ServerTimeData->secondsUntil(expires); }
};

// What helps the player for a time.
class BuffModel : public Watcher {
public:
    BuffModel();

    // Null when there is none, or its time has run out.
    const Buff* find(BuffType type) const;
    std::vector<Buff> active() const;

    Signal<> changed;

    void restoreOriginal() { buffs_.clear(); }

private:
    void keep(const pb::SseBuff_Buff& entry);

    std::vector<Buff> buffs_;  // one of a type
};

inline constinit Module<BuffModel> BuffData;

}  // namespace korvalt
