#pragma once

#include <functional>
#include <list>
#include <type_traits>

#include "base/Watcher.h"
#include "net/OnAnswer.h"

namespace korvalt {

// Keeps the player from ordering the same thing twice while the first order is under way. A model that sends
// orders to the server has one of these, and sends through it:
//
//     Signal<> changed;
//     OneAtATime orders{changed};
//     …
//     bool ShipModel::hire(int id) {
//         …
//         return orders.send(request, id, [this, id] { crew_.insert(id); changed.emit(); });
//     }
//
// The function is called when the server has granted the order, however late, and changes the model at once.
// The server may send the changed state as well: before that, after it, or never. So the function has to set
// what is true from then on, never add to what was there, and it takes from the answer only what the request
// doesn't know. Without a function, the change has to come from the server. A second function gets the code
// of a refusal; the player is told of refusals in any case.
//
// Buttons are disabled meanwhile, and enabled again by themselves:
//
//     watch(*ShipData, [this] { refresh(); });
//     panel.enable("hire", met && ShipData->orders.free(id_));
//
// free() is true again when the order is refused; when it is granted and the state has changed; when the
// connection is lost or another login begins; or when the order had no answer for 15 seconds and the server
// answers later requests. Windows only read free(), so closing and opening one again changes nothing.
class OneAtATime {
public:
    // For models whose functions say what each request changes, so that there is no state to wait for.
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
    // For requests that name what they are about in one field, which becomes the key as well:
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

    // free() has changed for one of the keys.
    Signal<> changed;

private:
    struct Request {
        int key;
        OnAnswer granted;
        std::function<void(int)> refused;
        bool free = false;       // another may be sent, though this one may still be answered
        bool stateTold = false;  // whether the state has changed since this was sent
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
