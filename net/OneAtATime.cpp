#include "net/OneAtATime.h"

#include <algorithm>

#include "base/Timers.h"
#include "net/Answers.h"
#include "net/Transport.h"
#include "protocol/Messages.h"

namespace korvalt {
namespace {

constexpr double longestWait = 15'000;  // milliseconds
constexpr double stateFollows = 2'000;  // when it doesn't, there was nothing to change

}  // namespace

OneAtATime::OneAtATime() {
    watch(Transport->ended, [this] {
        if (underWay_.empty()) return;
        underWay_.clear();
        changed.emit();
    });
}

bool OneAtATime::free(int key) const {
    return std::ranges::none_of(underWay_, [key](const Request& request) { return request.key == key; });
}

bool OneAtATime::send(const google::protobuf::Message& message, int key, bool changesState) {
    if (!free(key) || !Transport->Send(message)) return false;
    Request& request = underWay_.emplace_back(Request{MessageId{idOf(message)}, key, changesState});
    request.patience = setTimeout([this, &request] { finish(request); }, longestWait);
    if (!hearing_)
        hearing_ =
            Transport->received.subscribe([this](MessageId id, const auto& answer) { hear(id, answer); });
    changed.emit();
    return true;
}

void OneAtATime::hear(MessageId id, const google::protobuf::Message& answer) {
    if (underWay_.empty()) return hearing_.reset();
    const auto request = std::ranges::find_if(
        underWay_, [id](const Request& request) { return !request.answered && answers(id, request.id); });
    if (request == underWay_.end()) return;
    if (!awaitState_ || !request->changesState || resultOf(answer) != 0) {
        underWay_.erase(request);
        telling_ = setTimeout([this] { changed.emit(); }, 0);  // once everybody has heard the answer
        return;
    }
    request->answered = true;
    const auto done = [this, &request = *request] { finish(request); };
    request->state = awaitState_(done);
    request->patience = setTimeout(done, stateFollows);
}

void OneAtATime::finish(const Request& request) {
    underWay_.remove_if([&](const Request& each) { return &each == &request; });
    changed.emit();
}

}  // namespace korvalt
