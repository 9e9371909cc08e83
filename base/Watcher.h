#pragma once

#include <array>
#include <functional>
#include <initializer_list>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Config.h"
#include "base/Observer.h"

namespace korvalt {

// Something that can be watched: a signal, or a whole model. To watch a whole model is to watch what it knows
// (`changed`) and its requests under way (`orders`). Its other signals are watched by name.
class Watched {
public:
    Watched(Signal<>& signal) : signals_{&signal} {}
    template <class Model>
    requires requires(Model& model) { model.changed; }
    Watched(Model& model) : signals_{&model.changed} {
        if constexpr (requires { model.orders.changed; }) signals_[1] = &model.orders.changed;
    }
    const std::array<Signal<>*, 2>& signals() const { return signals_; }

private:
    std::array<Signal<>*, 2> signals_{};
};

// The base of what listens to others, such as windows, scenes and some models. Holds the subscriptions until
// it is destroyed, or until stopWatching().
//     watch(*CityData, [this] { refresh(); });
//     watch(buildingStarted, [this](const BuildingTimer& timer) { … });
// A callback may leave out the arguments of the signal.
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
    // Several signals or models with the same callback:
    //     watch({*CityData, UserData->energyChanged}, [this] { refresh(); });
    template <class Callback>
    void watch(std::initializer_list<Watched> all, const Callback& callback) {
        for (const Watched& watched : all)
            for (Signal<>* signal : watched.signals())
                if (signal) watch(*signal, callback);
    }
    template <class Model, class Callback>
    requires requires(Model& model) { model.changed; }
    void watch(Model& model, const Callback& callback) { watch({Watched(model)}, callback); }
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
