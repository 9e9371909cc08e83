#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <unordered_map>
#include <utility>

#include "engine/Signal.h"
#include "host/Protect.h"

namespace korvalt {

using engine::Signal;
using engine::Subscription;

// An event, with the types of the arguments that listeners get. Each event is declared once, beside the code
// that sends it:
//     inline constexpr Event<const BuildingTimer&> buildingStarted{"SseCityUpgrade"};
template <class... Args>
class Event {
public:
    explicit constexpr Event(const char* name) : name_(name) {}
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    const char* name() const { return name_; }

private:
    const char* name_;
};

// Carries events between modules that don't know each other. Listeners are called from the newest to the
// oldest. One that subscribes while an event is sent hears only later events, and one that fails doesn't keep
// the others from being called.
//
// A model that tells of its own changes needs no event: it has a Signal, and its listeners know the model.
class Observer {
public:
    template <class... Args>
    Subscription watch(const Event<Args...>& event,
                       std::type_identity_t<std::function<void(Args...)>> callback) {
        return signal(event)->subscribe([name = event.name(), callback = std::move(callback)](Args... args) {
            host::protect([&] { callback(args...); }, "A listener of ", name);
        });
    }

    template <class... Args>
    void send(const Event<Args...>& event, std::type_identity_t<Args>... args) {
        const auto found = signals_.find(&event);
        if (found == signals_.end()) return;
        const auto listeners = std::static_pointer_cast<Signal<Args...>>(found->second);
        listeners->emit(args...);
    }

private:
    template <class... Args>
    std::shared_ptr<Signal<Args...>> signal(const Event<Args...>& event) {
        auto& signal = signals_[&event];
        if (!signal) signal = std::make_shared<Signal<Args...>>();
        return std::static_pointer_cast<Signal<Args...>>(signal);
    }

    std::unordered_map<const void*, std::shared_ptr<void>> signals_;
};

}  // namespace korvalt
