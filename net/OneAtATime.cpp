#include "net/OneAtATime.h"

#include <algorithm>

#include "base/Timers.h"
#include "net/Answers.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {

// Milliseconds.
constexpr double longestWait = 15'000;
constexpr double stateFollows = 2'000;  // if nothing follows, there was nothing to change
constexpr double moreFollows = 200;     // a change before the answer may have been the only one

}  // namespace

bool OneAtATime::free(int key) const {
    return std::ranges::none_of(
        underWay_, [key](const Request& request) { return request.key == key && !request.free; });
}

bool OneAtATime::rests() const { return std::ranges::all_of(underWay_, &Request::free); }

bool OneAtATime::send(const google::protobuf::Message& message, int key, OnAnswer granted,
                      std::function<void(int)> refused) {
    if (!free(key)) return false;
    const Place request = underWay_.insert(underWay_.end(), {key, std::move(granted), std::move(refused)});
    request->answer = Transport->ask(message, [this, request](const auto* answer) { hear(request, answer); });
    if (!request->answer) {
        underWay_.erase(request);
        return false;
    }
    if (awaitState_ && !request->granted)
        request->state = awaitState_([request] { request->stateTold = true; });
    request->patience = setTimeout([this, request] { doubt(request); }, longestWait);
    changed.emit();
    return true;
}

// Called when an order gets no answer for long. A connection that stands still may yet deliver it. But once
// the server answers something that was sent later, it won't answer this order any more.
void OneAtATime::doubt(Place request) {
    request->patience = Transport->ask(pb::SceHeartBeat(), [this, request](const auto* answer) {
        if (!answer) return;  // the connection has ended; the order's own callback deals with that
        request->free = true;
        changed.emit();
    });
}

void OneAtATime::hear(Place request, const google::protobuf::Message* answer) {
    if (!answer) return finish(request);
    const int code = resultOf(*answer);
    const bool isGranted = code == 0;
    if (isGranted && request->granted) request->granted(*answer);
    if (!isGranted && request->refused) request->refused(code);
    if (!isGranted || request->granted || !awaitState_ || request->free) return finishSoon(request);
    request->patience =
        setTimeout([this, request] { finish(request); }, request->stateTold ? moreFollows : stateFollows);
    request->state = awaitState_([this, request] { finish(request); });
}

// Ends the order in the next step, when everybody has heard the answer.
void OneAtATime::finishSoon(Place request) {
    request->free = true;
    request->state.reset();
    request->patience = setTimeout([this, request] { finish(request); }, 0);
}

void OneAtATime::finish(Place request) {
    underWay_.erase(request);
    changed.emit();
}

}  // namespace korvalt
