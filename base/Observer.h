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

// Something that happens, with what it says. Each is declared once, beside what causes it, and keeps its
// name:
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
// oldest, as they stood when the event was sent; one that fails doesn't keep the others from being called.
//
// A notice of one model needs no bus: the model has a Signal, and whoever is interested knows the model.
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
