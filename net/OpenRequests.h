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
    // Answers come in the order of the requests, and what they repeat of them isn't read, but for one thing:
    // a request is passed over for good when the answer to a later one is there.
    // False: nobody waits for it.
    bool hear(MessageId id, const Message& answer);
    // The connection has ended.
    void end();

private:
    struct Request;

    std::list<std::shared_ptr<Request>> open_;
};

}  // namespace korvalt
