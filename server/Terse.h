#pragma once

#include <google/protobuf/message.h>

namespace korvalt::server {

// What another server may leave out, and this one does when it is told to be terse (server/Mischief.h): the
// client has to show the same.

// Whether clients aren't told of a part of their state when that request of theirs has changed it, since its
// answer means as much.
bool goesWithoutSaying(const google::protobuf::Descriptor& part, const google::protobuf::Descriptor& request);
// Whatever the request was.
bool goesWithoutSaying(const google::protobuf::Descriptor& part);
// Leaves out what no client reads.
void shorten(google::protobuf::Message& message);

}  // namespace korvalt::server
