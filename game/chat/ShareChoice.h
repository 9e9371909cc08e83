#pragma once

#include <functional>

#include "protocol/share.pb.h"

namespace korvalt {

// Asks with whom the player shares something: the world, or his alliance.
void chooseChannel(std::function<void(pb::SceShareInfo::ShareType)> share, bool hasAlliance = true);

}  // namespace korvalt
