#pragma once

#include "protocol/MessageIds.h"

#include <google/protobuf/message.h>

#include <memory>

namespace korvalt {

// An empty message of the type that an id from the wire stands for, or nothing for an unknown id.
std::unique_ptr<google::protobuf::Message> makeMessage(std::uint16_t id);

// The id of a message whose type is only known at run time, or 0 if it has none.
std::uint16_t idOf(const google::protobuf::Message& message);

}  // namespace korvalt
