#pragma once

#include "protocol/MessageId.h"

namespace google::protobuf {
class Message;
}

namespace korvalt {

// Whether the server answers such a request with such a message.
bool answers(MessageId answer, MessageId request);

// 0 when the server has granted what was asked, or when the message tells of no result; otherwise the code of
// its refusal.
int resultOf(const google::protobuf::Message& answer);

}  // namespace korvalt
