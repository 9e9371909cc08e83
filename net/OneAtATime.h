#pragma once

#include <functional>
#include <list>
#include <type_traits>

#include "base/Watcher.h"
#include "net/OnAnswer.h"

namespace korvalt {

// Keeps the player from ordering twice on a slow line. Whoever asks the server to do something, mostly a
// model, has one and sends through it:
//
//     Signal<> changed;
//     OneAtATime orders{changed};
//     …
//     bool ShipModel::hire(int id) {
//         …
//         return orders.send(request, id, [this, id] { crew_.insert(id); changed.emit(); });
//     }
//
// The function is called when the server has granted it, however late, and changes the model at once: the
// state may follow, have come before, or never be told. So it says what is so from then on, never what is
// added, and takes from the answer only what the request doesn't know. Without it, the server must tell.
// A second one hears the code of a refusal, which the player is told in any case.
//
// Buttons rest meanwhile, and wake by themselves:
//
//     watch(*ShipData, [this] { refresh(); });
//     panel.enable("hire", met && ShipData->orders.free(id_));
//
// It is free again when the request is refused; when it is granted and the state has changed; when the
// connection is lost or another login begins; and when 15 seconds are over and the server answers later
// requests, but not this one. Since windows only look at it, closing and opening one again doesn't make it
// free.
class OneAtATime {
public:
    // Where each request says what it changes, there is no state to wait for.
    OneAtATime() = default;
    template <class... Args>
    explicit OneAtATime(Signal<Args...>& state)
        : awaitState_([&state](std::function<void()> changed) {
              return state.subscribe([changed = std::move(changed)](const auto&...) { changed(); });
          }) {}

    // False, and nothing is sent, while another request with the same key is under way or without a
    // connection. Things that don't disturb each other, like the rows of a list, have a key each.
    bool send(const google::protobuf::Message& request, int key = 0, OnAnswer granted = {},
              std::function<void(int)> refused = {});
    // What a request is about, by the field that names it, is its key as well:
    //     return orders.send(&pb::SceShipHire::set_id, id);
    template <class Request, class Id>
    bool send(void (Request::*name)(Id), std::type_identity_t<Id> id, OnAnswer granted = {}) {
        Request request;
        (request.*name)(id);
        return send(request, id, std::move(granted));
    }
    bool free(int key = 0) const;
    // Nothing at all is under way.
    bool rests() const;

    // free() answers otherwise for one of the keys.
    Signal<> changed;

private:
    struct Request {
        int key;
        OnAnswer granted;
        std::function<void(int)> refused;
        bool free = false;       // for the next one, though it may still be answered
        bool stateTold = false;  // since it was sent
        Subscription answer = {}, state = {}, patience = {};
    };
    using Place = std::list<Request>::iterator;

    void doubt(Place request);
    void hear(Place request, const google::protobuf::Message* answer);
    void finish(Place request);
    void finishSoon(Place request);

    std::function<Subscription(std::function<void()>)> awaitState_;
    std::list<Request> underWay_;
};

}  // namespace korvalt
