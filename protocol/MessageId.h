#pragma once

#include <cstdint>

namespace korvalt {

// The number of a message on the wire. Its schema sets it, and protocol/MessageIds.h lists them all.
enum MessageId : std::uint16_t;

}  // namespace korvalt
