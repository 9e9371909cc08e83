#pragma once

#include "base/Listed.h"
#include "base/Observer.h"

namespace korvalt {

// What a feature hears as long as the game runs, where no model has to remember it:
//     const Listener gifts([] {
//         return Transport->on([](const pb::SseNextDayReward& gift) { … });
//     });
using Listener = Listed<Subscription (*)()>;

}  // namespace korvalt
