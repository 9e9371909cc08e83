#pragma once

#include "base/Listed.h"
#include "base/Observer.h"

namespace korvalt {

// A subscription that a feature keeps for as long as the game runs, where no model is needed:
//     const Listener gifts([] {
//         return Transport->on([](const pb::SseNextDayReward& gift) { … });
//     });
using Listener = Listed<Subscription (*)()>;

}  // namespace korvalt
