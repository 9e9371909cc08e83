#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "host/Protect.h"
#include "host/Subscription.h"

namespace engine {

using host::Subscription;

// A list of callbacks, called from the newest to the oldest. Meanwhile they may add and end subscriptions,
// and emit again: new callbacks are first called by the next emit, ended ones are not called any more. If one
// fails, the others are still called.
template <class... Args>
class Signal {
public:
    using Callback = std::function<void(Args...)>;

    Subscription subscribe(Callback callback) {
        auto slot = std::make_shared<Slot>(std::move(callback));
        // Ended subscriptions would pile up where nothing is ever emitted.
        if (walking_ == 0 && slots_.size() == slots_.capacity()) sweep();
        slots_.push_back(slot);
        return Subscription(std::move(slot));
    }

    void emit(Args... args) {
        Walk walk(*this);
        for (size_t i = slots_.size(); i-- > 0;) call(*slots_[i], args...);
    }
    // Calls them from the oldest to the newest, where that order matters.
    void emitInOrder(Args... args) {
        Walk walk(*this);
        for (size_t i = 0, count = slots_.size(); i < count; ++i) call(*slots_[i], args...);
    }

    void clear() {
        for (auto& slot : slots_) slot->end();
        if (walking_ == 0) slots_.clear();
    }

    bool empty() const {
        for (auto& slot : slots_)
            if (slot->live) return false;
        return true;
    }

private:
    struct Slot : Subscription::Slot {
        explicit Slot(Callback c) : callback(std::move(c)) {}
        void end() override {
            live = false;
            if (running == 0) callback = nullptr;  // frees what it has captured now, not at the next emit
        }
        Callback callback;
        int running = 0;
        bool live = true;
    };

    struct Walk {
        Signal& signal;
        explicit Walk(Signal& s) : signal(s) { ++s.walking_; }
        ~Walk() {
            if (--signal.walking_ == 0) signal.sweep();
        }
    };

    static void call(Slot& slot, Args... args) {
        if (!slot.live) return;
        slot.running++;
        struct Done {
            Slot& slot;
            ~Done() { slot.running--; }
        } done{slot};
        host::protect([&] { slot.callback(args...); }, "A listener");
    }

    void sweep() {
        std::erase_if(slots_, [](const auto& slot) { return !slot->live; });
    }

    std::vector<std::shared_ptr<Slot>> slots_;
    int walking_ = 0;
};

}  // namespace engine
