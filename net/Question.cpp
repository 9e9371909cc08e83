/*
 * Sends questions to the server, shares one answer among those who asked the same, and tells the
 * listeners of changed how things stand. A question stays in open_ from its sending until its
 * answer, a lost connection or forget() takes it out. One timer, patience_, covers whatever is
 * open. New states go through become(), which keeps Told; forget() bypasses it to undo Told.
 */
#include "net/Question.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <utility>

#include "base/Timers.h"
#include "net/Answers.h"
#include "net/Events.h"
#include "net/Transport.h"

namespace korvalt {
namespace {

constexpr double longestWait = 15'000;  // milliseconds

}  // namespace

Question::Question() {
    watch(Transport->ended, [this] { lose(); });
    watch(forgotten, [this] { forget(); });
}

void Question::ask(const google::protobuf::Message& request, OnAnswer told) {
    std::string asked = request.GetTypeName() + request.SerializeAsString();
    const auto same = std::ranges::find(open_, asked, &Open::request);
    if (same != open_.end()) return same->told.push_back(std::move(told));
    // A list keeps this iterator valid while other questions come and go, so the handler finds its
    // own entry.
    const auto place = open_.insert(open_.end(), {std::move(asked), {std::move(told)}});
    place->answer = Transport->ask(request, [this, place](const auto* answer) {
        const bool isTold = answer && resultOf(*answer) == 0;
        // Taken out first, since erase() destroys the entry that holds them.
        const std::vector<OnAnswer> hear = std::move(place->told);
        open_.erase(place);
        if (open_.empty()) patience_.reset();
        for (const OnAnswer& each : hear)
            if (isTold && each) each(*answer);
        become(isTold ? Answer::Told : Answer::Refused);
    });
    if (!place->answer) {
        open_.erase(place);
        return become(Answer::Refused);
    }
    if (answer_ == Answer::Refused) become(Answer::Awaited);
    // A newly sent question restarts the wait: with two sent at 0 and 10 seconds, patience ends at
    // 25.
    patience_ = setTimeout(
        [this] {
            for (Open& late : open_) late.request.clear();  // it may still be answered, and be asked again
            become(Answer::Refused);
        },
        longestWait);
}

void Question::lose() {
    if (open_.empty()) return;
    open_.clear();
    patience_.reset();
    become(Answer::Refused);
}

void Question::forget() {
    open_.clear();
    answer_ = Answer::Awaited;
    changed.emit();
}

// What was told once stays known, even when a later question fails.
void Question::become(Answer answer) {
    if (answer_ != Answer::Told) answer_ = answer;
    changed.emit();
}

}  // namespace korvalt
