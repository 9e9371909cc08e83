#pragma once

#include <vector>

#include "protocol/MessageId.h"

namespace google::protobuf {
class Message;
}

namespace korvalt {

// The messages with which the server answers such a request.
std::vector<MessageId> answersTo(MessageId request);
bool answers(MessageId answer, MessageId request);

// 0 when the server has granted what was asked, or when the message tells of no result; otherwise the code of
// its refusal.
int resultOf(const google::protobuf::Message& answer);

}  // namespace korvalt
