#pragma once

#include "protocol/MessageId.h"

namespace korvalt {

// Whether the player waits for the answer to such a request, or whether such an answer ends a wait.
bool isTracked(MessageId id);

}  // namespace korvalt
