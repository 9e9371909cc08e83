#pragma once

#include <cstdint>

namespace korvalt {

// Which message it is on the wire. Its schema says so, and protocol/MessageIds.h names them all.
enum MessageId : std::uint16_t;

}  // namespace korvalt
