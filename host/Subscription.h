#pragma once

#include <memory>
#include <utility>

namespace host {

// What a subscriber holds: as long as it lives, its callback is called. Letting go ends it at once, also from
// inside that very callback.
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
