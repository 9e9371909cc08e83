#pragma once

#include <list>
#include <string>
#include <vector>

#include "base/Watcher.h"
#include "net/OnAnswer.h"
#include "ui/Answer.h"

namespace korvalt {

// Something that the server tells when it is asked, such as a ranking. Whoever asks, mostly a model, has one
// for each thing. An answer that says all is heard like any message; one that needs what was asked, in the
// same place:
//
//     Question crewAsked;
//     …
//     crewAsked.ask(request, [this, ship](const pb::SseShipCrew& told) { keep(ship, told); });
//
// Windows ask when they open, and show how it stands (ui/List.h `tells`, ui/Answer.h).
class Question : public Asked, Watcher {
public:
    Question();

    // Each answer is heard. While the same is asked already, its answer does for both.
    void ask(const google::protobuf::Message& request, OnAnswer told = {});
    // What was told is no longer true, or about something else. Another login does so by itself.
    void forget();

    // An answer is on its way.
    bool isOpen() const { return !open_.empty(); }

private:
    struct Open {
        std::string request;
        std::vector<OnAnswer> told;
        Subscription answer = {};
    };

    void lose();
    void become(Answer answer);

    std::list<Open> open_;
    Subscription patience_;
};

}  // namespace korvalt
