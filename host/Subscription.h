#pragma once

#include <functional>
#include <utility>

namespace host {

// Held by whoever wants to be called: letting it go ends the calls.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
    Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            end();
            end_ = std::exchange(other.end_, nullptr);
        }
        return *this;
    }
    ~Subscription() { end(); }

    void end() {
        if (auto end = std::exchange(end_, nullptr)) end();
    }

    // For callers that live as long as the process.
    void keepForever() { end_ = nullptr; }

    // False for one that was never given out, such as a refused request, and for one that has ended.
    explicit operator bool() const { return end_ != nullptr; }

private:
    std::function<void()> end_;
};

}  // namespace host
