#pragma once

#include <google/protobuf/message.h>

namespace korvalt::server {

// Limits each number of a state to the range that is possible for it, so that rules can calculate with it and
// never overflow: a file may hold any number, and some things can be won again and again.
void limit(google::protobuf::Message& state);

}  // namespace korvalt::server
