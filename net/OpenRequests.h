#pragma once

#include <functional>
#include <list>
#include <memory>

#include "host/Subscription.h"
#include "protocol/MessageId.h"

namespace google::protobuf {
class Message;
}

namespace korvalt {

// The requests that wait for their answers, and who waits for each.
class OpenRequests {
public:
    using Message = google::protobuf::Message;
    // Null when there will be none.
    using Answered = std::function<void(const Message* answer)>;

    host::Subscription add(const Message& request, Answered answered);
    // Gives an answer to its request; false when nobody waits for it. Answers come in the order of the
    // requests, but some never come. So one belongs to a later request if it repeats that one's values, or if
    // something sent in between was answered. The requests before that one hear that none will come.
    bool hear(MessageId id, const Message& answer);
    // The connection has ended.
    void end();

private:
    struct Request;

    std::list<std::shared_ptr<Request>> open_;
};

}  // namespace korvalt
