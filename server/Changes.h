#pragma once

#include <google/protobuf/message.h>

#include <functional>

namespace korvalt::server {

using TellMessage = std::function<void(const google::protobuf::Message&)>;

// Tells a client what has changed in one part of a player's state, such as SseCity: by an SseCityUpdate, or
// by the whole part when there is no such message. Without a `before` the client knows nothing yet. Changes
// that don't fit into one message are spread over several.
void tellChanges(const google::protobuf::Message* before, const google::protobuf::Message& after, int now,
                 const TellMessage& tell);

// Sends an answer. If it doesn't fit into one message, its longest list is spread over several.
void tellAnswer(const google::protobuf::Message& answer, const TellMessage& tell);

}  // namespace korvalt::server
