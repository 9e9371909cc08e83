#pragma once

#include <google/protobuf/message.h>

namespace korvalt::server {

// Other servers may leave out some of what this one says. So does this one when it is told to be terse
// (server/Mischief.h), and the client has to show the same.

// Whether this part of the state needn't be sent after this request has changed it, since the answer tells
// the client enough.
bool goesWithoutSaying(const google::protobuf::Descriptor& part, const google::protobuf::Message& request);
// The same after any request.
bool goesWithoutSaying(const google::protobuf::Descriptor& part);
// Whether this part needn't be sent at a login, since there is nothing in it.
bool isNothingToSay(const google::protobuf::Message& part);
// Removes the fields that no client reads.
void shorten(google::protobuf::Message& message);

}  // namespace korvalt::server
