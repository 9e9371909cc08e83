#pragma once

#include <list>
#include <string>
#include <vector>

#include "base/Watcher.h"
#include "net/OnAnswer.h"
#include "ui/Answer.h"

namespace korvalt {

// Something that the server tells when it is asked, such as a ranking. A model has one for each thing that it
// asks for. When the answer says all by itself, the model hears it like any other message. When the model
// also needs to know what was asked, it hands over a function:
//
//     Question crewAsked;
//     …
//     crewAsked.ask(request, [this, ship](const pb::SseShipCrew& told) { keep(ship, told); });
//
// Windows ask when they open, and show whether the answer is there (ui/List.h `tells`, ui/Answer.h).
class Question : public Asked, Watcher {
public:
    Question();

    // Different questions may be under way together. The same one isn't sent twice: its answer goes to
    // everybody who has asked.
    void ask(const google::protobuf::Message& request, OnAnswer told = {});
    // Forgets the answer, because it is no longer true or was about something else. A new login does that by
    // itself.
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
