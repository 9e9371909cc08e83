#pragma once

#include <cstdint>
#include <string>

#include "state/BattleData.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// An army on its way, as lists show it on a row "d_junqing".
struct ArmyOnWay {
    General general;
    std::string target, order;
    std::int64_t start = 0, reach = 0;  // server seconds
    const char* color = "";             // colour of its bar, a name from the theme
    std::string done = {};              // what it says when the time is up, if not the time
};
void showArmy(const View& row, const ArmyOnWay& army);

// "Food gathered: 1.2K". Counts up to the end of the gathering, and no more than the army can carry.
std::string gathered(const March& march);

// Orders the army home. If it is gathering, the player is asked first, since he gives up the place.
void callBack(const March& march);

}  // namespace korvalt
