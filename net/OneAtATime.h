#pragma once

#include <functional>
#include <list>

#include "base/Watcher.h"
#include "protocol/MessageIds.h"

namespace google::protobuf {
class Message;
}

namespace korvalt {

// Keeps the player from ordering twice on a slow line. Whoever asks the server for something, mostly a model,
// has one and sends through it:
//
//     Signal<> changed;
//     OneAtATime orders{changed};
//     …
//     bool CityModel::upgrade(int id) { …; return orders.send(request, id); }
//
// Its buttons rest meanwhile, and wake by themselves:
//
//     watch(CityData->orders.changed, [this] { refresh(); });
//     panel.enable("anniu2", met && CityData->orders.free(id_));
//
// It is free again when the request is refused; when it is granted and the state has changed, which the
// server tells after the answer; when the connection is lost or another login begins; and at the latest after
// 15 seconds. Since windows only look at it, closing and opening one again doesn't make it free.
class OneAtATime : Watcher {
public:
    // Where the answer itself says all, there is no state to wait for.
    OneAtATime();
    template <class... Args>
    explicit OneAtATime(Signal<Args...>& state) : OneAtATime() {
        awaitState_ = [&state](std::function<void()> changed) {
            return state.subscribe([changed = std::move(changed)](const auto&...) { changed(); });
        };
    }

    // False, and nothing is sent, while another request with the same key is under way or without a
    // connection. Things that don't disturb each other, like the rows of a list, have a key each.
    // What changes another state than the one that is waited for is free with its answer.
    bool send(const google::protobuf::Message& request, int key = 0, bool changesState = true);
    bool free(int key = 0) const;
    // Nothing at all is under way.
    bool rests() const { return underWay_.empty(); }

    // free() answers otherwise for one of the keys.
    Signal<> changed;

private:
    struct Request {
        MessageId id;
        int key;
        bool changesState;
        bool answered = false;
        Subscription state, patience;
    };

    void hear(MessageId id, const google::protobuf::Message& answer);
    void finish(const Request& request);

    std::function<Subscription(std::function<void()>)> awaitState_;
    std::list<Request> underWay_;  // the oldest first, as they are answered
    Subscription hearing_;         // only meanwhile: a burst of messages would reach every model
    Subscription telling_;
};

}  // namespace korvalt
