#pragma once

#include "base/Listed.h"
#include "server/Rules.h"

namespace korvalt::server {

// What daily affairs ask for, by the last two digits of their ids.
enum class Deed {
    CampaignFight = 1,  // won
    Building,
    Training,
    Research,
    Gathering,
    Recruiting,
    ArenaFight,
    AllianceHelp,
    Healing,  // and forging
    TowerFloor,
    // Only activities count these, in gems.
    Recharging,
    Spending,
};

// Notes that the player has done this so many times. The rule that does it calls this.
void countDeed(Player& player, Deed deed, int times = 1);

// Another feature that counts a deed says so in its own file:
//     const DeedCounter recruits(Deed::Recruiting, [](Player& player, int times) { … });
struct CountedDeed {
    Deed deed;
    void (*count)(Player& player, int times);
};
using DeedCounter = Listed<CountedDeed>;

}  // namespace korvalt::server
