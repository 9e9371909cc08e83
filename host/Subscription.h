#pragma once

#include <memory>
#include <utility>

namespace host {

// Held by whoever subscribes to something. The callback is called as long as this lives. Letting go of it
// ends that at once, even from inside the callback.
class [[nodiscard]] Subscription {
public:
    struct Slot {
        virtual ~Slot() = default;
        virtual void end() = 0;
    };

    Subscription() = default;
    explicit Subscription(std::shared_ptr<Slot> slot) : slot_(std::move(slot)) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) {
        if (this != &other) {
            reset();
            slot_ = std::move(other.slot_);
        }
        return *this;
    }
    ~Subscription() { reset(); }

    void reset() {
        if (auto slot = std::move(slot_)) slot->end();
    }
    // For subscribers that live as long as the process.
    void keepForever() { slot_ = nullptr; }

    explicit operator bool() const { return slot_ != nullptr; }

private:
    std::shared_ptr<Slot> slot_;
};

}  // namespace host
