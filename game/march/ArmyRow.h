#pragma once

#include <cstdint>
#include <string>

#include "state/BattleData.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// How lists show an army on its way, on a row "d_junqing".
struct ArmyOnWay {
    General general;
    std::string target, order;
    std::int64_t start = 0, reach = 0;  // server seconds
    const char* color = "";             // of its bar, by its name in the look
    std::string done = {};              // what that says when the time is up, if not the time
};
void showArmy(const View& row, const ArmyOnWay& army);

// "Food gathered: 1.2K": until it is done, and as far as the army can carry that.
std::string gathered(const March& march);

// Orders it home. Whoever holds a place is asked first, since he gives it up.
void callBack(const March& march);

}  // namespace korvalt
