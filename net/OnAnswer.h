/*
 * Turns a function with or without a parameter into one call that takes a general protobuf
 * message. One constructor drops the answer; the other lets read() cast it to the type that the
 * function names.
 */
#pragma once

#include <concepts>
#include <functional>
#include <utility>

namespace google::protobuf {
class Message;
}

namespace korvalt {

// What happens when the server has granted a request: a function that takes the answer, or nothing.
class OnAnswer {
public:
    OnAnswer() = default;
    template <std::invocable Function>
    OnAnswer(Function function) : call_([function = std::move(function)](const auto&) { function(); }) {}
    template <class Function>
    requires requires(Function function) {
        // The parameter type must be deducible, which rules out generic lambdas.
        std::function(function);
    } &&(!std::invocable<Function>)OnAnswer(Function function)
        : call_(read(std::function(std::move(function)))) {
    }

    explicit operator bool() const { return bool(call_); }
    // Calling an empty one throws std::bad_function_call, so test it first.
    void operator()(const google::protobuf::Message& answer) const { call_(answer); }

private:
    using Call = std::function<void(const google::protobuf::Message&)>;

    template <class Answer>
    static Call read(std::function<void(const Answer&)> function) {
        return [function = std::move(function)](const google::protobuf::Message& message) {
            // An answer of another type is passed over, and the function isn't called.
            if (const auto* answer = dynamic_cast<const Answer*>(&message)) function(*answer);
        };
    }

    Call call_;
};

}  // namespace korvalt
