#pragma once

#include <functional>
#include <initializer_list>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Config.h"
#include "base/Observer.h"

namespace korvalt {

// For whoever listens to others, as windows, scenes and some models do: holds the subscriptions and lets go
// of them with itself, or earlier with stopWatching().
//     watch(CityData->changed, [this] { refresh(); });
//     watch(buildingStarted, [this](const BuildingTimer& timer) { … });
// A callback may leave out what the notice says.
class Watcher {
public:
    Watcher() = default;
    Watcher(const Watcher&) = delete;
    Watcher& operator=(const Watcher&) = delete;

protected:
    ~Watcher() = default;

    template <class... Args, class Callback>
    void watch(Signal<Args...>& signal, Callback callback) {
        hold(signal.subscribe(fitted<Args...>(std::move(callback))));
    }
    // Several that lead to the same: watch({&CityData->changed, &UserData->changed}, [this] { refresh(); });
    template <class Callback>
    void watch(std::initializer_list<Signal<>*> signals, const Callback& callback) {
        for (Signal<>* signal : signals) watch(*signal, callback);
    }
    // An event on the app-wide bus, or on another one.
    template <class... Args, class Callback>
    void watch(const Event<Args...>& event, Callback callback) {
        watch(Config->dispather, event, std::move(callback));
    }
    template <class... Args, class Callback>
    void watch(Observer& bus, const Event<Args...>& event, Callback callback) {
        hold(bus.watch(event, fitted<Args...>(std::move(callback))));
    }
    void hold(Subscription subscription) { held_.push_back(std::move(subscription)); }
    void stopWatching() { std::exchange(held_, {}); }

private:
    template <class... Args, class Callback>
    static std::function<void(Args...)> fitted(Callback callback) {
        if constexpr (std::is_invocable_v<Callback&, Args...>)
            return callback;
        else
            return [callback = std::move(callback)](Args...) mutable { callback(); };
    }

    std::vector<Subscription> held_;
};

}  // namespace korvalt
