/*
 * Shows the waiting sign while tracked requests are unanswered. Messages that leave raise the
 * count, messages that arrive or a timeout lower it, and at zero reset() takes the sign away.
 */
#include "net/RequestManager.h"

#include "base/Timers.h"
#include "net/TrackedMessages.h"
#include "net/Transport.h"

namespace korvalt {
namespace {

constexpr double longestWait = 5000;

}  // namespace

RequestCounter::RequestCounter() {
    watch(Transport->sent, [this](MessageId id) {
        if (enabled_ && isTracked(id)) sent();
    });
    watch(Transport->received, [this](MessageId id, const auto&) {
        if (enabled_ && isTracked(id)) back();
    });
}

void RequestCounter::init() {
    reset();
    enabled_ = true;
}

void RequestCounter::reset() {
    count_ = 0;
    fallback_.reset();
    overlay_.hide();
}

void RequestCounter::sent() {
    ++count_;
    overlay_.show();
    waitForAnswer();
}

void RequestCounter::back() {
    // An answer that wasn't awaited gives -1, which reset() puts back to 0.
    if (--count_ <= 0) reset();
}

// When an answer doesn't come in time, it is counted as if it had.
void RequestCounter::waitForAnswer() {
    // Two requests lost together are written off one by one, after 5 and 10 seconds.
    fallback_ = setTimeout(
        [this] {
            back();
            if (count_ > 0) waitForAnswer();
        },
        longestWait);
}

}  // namespace korvalt
