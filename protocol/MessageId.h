#pragma once

#include <cstdint>

namespace korvalt {

// Which message it is on the wire. All of them stand in protocol/MessageIds.h, for those who name one.
enum MessageId : std::uint16_t;

}  // namespace korvalt
