/*
 * Keeps requests in the order they were added and hands each incoming answer to the one it most
 * likely belongs to. hear() picks that request and takes it off the list together with the older
 * ones that the same answer would fit, while end() gives up on all that are left. Ending a
 * subscription only empties the callback: the request keeps its place and still takes its answer,
 * which would otherwise go to a later request.
 */
#include "net/OpenRequests.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <tuple>
#include <utility>

#include "host/Protect.h"
#include "net/Answers.h"
#include "protocol/Messages.h"

namespace korvalt {

struct OpenRequests::Request : host::Subscription::Slot {
    void end() override { answered = nullptr; }
    // Empties the callback before calling it, so a request is told at most once, even if the
    // callback leads back here.
    void tell(const Message* answer) {
        if (const auto tell = std::exchange(answered, nullptr))
            host::protect([&] { tell(answer); }, "Who has asked with ", request->GetTypeName());
    }

    std::unique_ptr<Message> request;
    Answered answered;
    bool passed = false;  // the server has answered a later one
};

namespace {

// Whether the answer belongs to another request, since it repeats a field with another value.
bool contradicts(const google::protobuf::Message& answer, const google::protobuf::Message& request) {
    using google::protobuf::FieldDescriptor;
    const auto &asks = *request.GetReflection(), &says = *answer.GetReflection();
    for (int i = 0; i < request.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* asked = request.GetDescriptor()->field(i);
        const FieldDescriptor* said = answer.GetDescriptor()->FindFieldByName(asked->name());
        if (!said || asked->is_repeated() || said->cpp_type() != asked->cpp_type() || said->is_repeated() ||
            !says.HasField(answer, said))
            continue;
        if (said->cpp_type() == FieldDescriptor::CPPTYPE_INT32 &&
            says.GetInt32(answer, said) != asks.GetInt32(request, asked))
            return true;
        if (said->cpp_type() == FieldDescriptor::CPPTYPE_STRING &&
            says.GetString(answer, said) != asks.GetString(request, asked))
            return true;
    }
    return false;
}

}  // namespace

host::Subscription OpenRequests::add(const Message& request, Answered answered) {
    const auto open = std::make_shared<Request>();
    open->request.reset(request.New());
    open->request->CopyFrom(request);
    open->answered = std::move(answered);
    open_.push_back(open);
    return host::Subscription(open);
}

bool OpenRequests::hear(MessageId id, const Message& answer) {
    const auto fits = [id](const auto& open) { return answers(id, MessageId{idOf(*open->request)}); };
    const auto doubts = [&](const auto& open) {
        return std::tuple(!fits(open), contradicts(answer, *open->request), open->passed);
    };
    // False sorts before true and the first of equals wins, so the oldest request with the least
    // tuple is meant. If ids 4 and 5 are open, an answer with id 5 gives (0,1,0) and (0,0,0): 5
    // gets it, and 4 hears null.
    const auto meant = std::ranges::min_element(open_, {}, doubts);
    if (meant == open_.end() || !fits(*meant)) return false;
    std::list<std::shared_ptr<Request>> done;  // callbacks may ask again
    for (auto open = open_.begin(), end = std::next(meant); open != end;) {
        const auto next = std::next(open);
        if (fits(*open))
            done.splice(done.end(), open_, open);
        else
            (*open)->passed = true;
        open = next;
    }
    // The meant request was moved last, so it is at the back.
    for (const auto& open : done) open->tell(open == done.back() ? &answer : nullptr);
    return true;
}

void OpenRequests::end() {
    // The list is emptied first, so what a callback adds here stays open and isn't told null.
    for (const auto& open : std::exchange(open_, {})) open->tell(nullptr);
}

}  // namespace korvalt
