#pragma once

#include "protocol/MessageId.h"
#include "protocol/MessageList.h"  // made from the schemas

// The types are only declared, so that naming an id costs no generated header.
namespace pb {
#define MESSAGE(id, name) class name;
KORVALT_MESSAGES(MESSAGE)
#undef MESSAGE
}  // namespace pb

namespace korvalt {

enum MessageId : std::uint16_t {
#define MESSAGE(id, name) ID_##name = id,
    KORVALT_MESSAGES(MESSAGE)
#undef MESSAGE
};

inline constexpr MessageId messageIds[] = {
#define MESSAGE(id, name) ID_##name,
    KORVALT_MESSAGES(MESSAGE)
#undef MESSAGE
};

// The id of a message type. A type that never travels on its own has none and doesn't compile.
template <class Message>
constexpr MessageId idOf() = delete;

#define MESSAGE(id, name)                  \
    template <>                            \
    constexpr MessageId idOf<pb::name>() { \
        return ID_##name;                  \
    }
KORVALT_MESSAGES(MESSAGE)
#undef MESSAGE

}  // namespace korvalt
