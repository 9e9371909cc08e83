#pragma once

#include <cassert>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace korvalt {

// A part of the game that others reach by its name: CityData->level(Castle). A header declares it,
//     inline constinit Module<CityModel> CityData;
// and a list such as makeBaseModules() makes it. Before that it can't be used.
template <class T>
class Module {
public:
    constexpr Module() = default;
    Module(const Module&) = delete;
    Module& operator=(const Module&) = delete;

    T* operator->() const {
        assert(object_ && "this module isn't made: see the lists in */Modules.cpp");
        return object_;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return object_ != nullptr; }

private:
    friend class Modules;
    T* object_ = nullptr;
};

// Owns the modules: makes them in the order of the lists and ends them the other way round. Each test holds a
// set of its own, and so starts afresh.
class Modules {
public:
    Modules() = default;
    ~Modules() {
        while (!made_.empty()) made_.pop_back();
    }
    Modules(const Modules&) = delete;
    Modules& operator=(const Modules&) = delete;

    // make(CityData), or make<TestPlayer>(Player) where the module is declared as an interface.
    template <class Made = void, class T, class... Args>
    auto& make(Module<T>& module, Args&&... args) {
        assert(!module.object_ && "this module is made twice");
        using Object = std::conditional_t<std::is_void_v<Made>, T, Made>;
        auto holder = std::make_unique<Holder<T, Object>>(module, std::forward<Args>(args)...);
        Object& object = holder->object;
        module.object_ = &object;
        made_.push_back(std::move(holder));
        return object;
    }

    // Another login begins: each module that has a restoreOriginal() returns to its first state, in the order
    // of the lists.
    void restoreOriginal() {
        for (auto& made : made_) made->restoreOriginal();
    }

    // Makes a module that only listens to others, so that nobody needs a name for it: make<PurchaseNews>().
    template <class T>
    T& make() {
        static constinit Module<T> unnamed;
        return make(unnamed);
    }

private:
    struct Made {
        virtual ~Made() = default;
        virtual void restoreOriginal() = 0;
    };

    template <class T, class Object>
    struct Holder : Made {
        template <class... Args>
        explicit Holder(Module<T>& m, Args&&... args) : module(m), object(std::forward<Args>(args)...) {}
        ~Holder() override { module.object_ = nullptr; }
        void restoreOriginal() override {
            if constexpr (requires { object.restoreOriginal(); }) object.restoreOriginal();
        }

        Module<T>& module;
        Object object;
    };

    std::vector<std::unique_ptr<Made>> made_;
};

}  // namespace korvalt
