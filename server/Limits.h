#pragma once

#include <google/protobuf/message.h>

namespace korvalt::server {

// Brings every number of a state to what it can be at most, so that rules may count with it: a file may say
// anything, and something may be won again and again.
void limit(google::protobuf::Message& state);

}  // namespace korvalt::server
