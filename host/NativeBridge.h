#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace host {

class NativeValue;
using NativeFields = std::map<std::string, NativeValue>;
using NativeCallback = std::function<void(const NativeValue& value)>;

// What passes between the game and a native class. text(), number() and flag() return "", 0 and false when
// the value is of another kind.
class NativeValue {
public:
    NativeValue() = default;
    NativeValue(const char* text) : value_(std::string(text)) {}
    NativeValue(std::string text) : value_(std::move(text)) {}
    NativeValue(bool flag) : value_(flag) {}
    template <class Number>
    requires std::integral<Number> || std::floating_point<Number> NativeValue(Number number)
        : value_(static_cast<double>(number)) {}
    NativeValue(NativeFields fields) : value_(std::move(fields)) {}
    NativeValue(NativeCallback callback) : value_(std::move(callback)) {}

    template <class Kind>
    bool is() const {
        return std::holds_alternative<Kind>(value_);
    }
    std::string text() const { return get<std::string>(); }
    double number() const { return get<double>(); }
    bool flag() const { return get<bool>(); }
    NativeFields fields() const { return get<NativeFields>(); }
    NativeValue field(const std::string& name) const;
    // Calls the function that this value holds. The game expects such calls on the main thread.
    void call(const NativeValue& value = {}) const;

private:
    template <class Kind>
    Kind get() const {
        const Kind* kind = std::get_if<Kind>(&value_);
        return kind ? *kind : Kind();
    }

    std::variant<std::monostate, std::string, double, bool, NativeFields, NativeCallback> value_;
};

using NativeArguments = std::vector<NativeValue>;

// A call of a static method. Android finds a method by its name and its signature, such as
// "(Ljava/lang/String;I)V", where an I may stand for a function. Other systems have no signatures; there the
// arguments are the fields of one value.
struct NativeCall {
    std::string method, signature;
    NativeArguments arguments;
};
// Answers the calls to a native class. Throws an exception when a call fails.
using NativeClass = std::function<NativeValue(const NativeCall& call)>;

// Puts a function in the place of a native class, and replaces an earlier one of the same name. The package
// in a class name may be written with dots or slashes.
void setNativeClass(const std::string& name, NativeClass answers);
bool hasNativeClass(const std::string& name);

struct NativeAnswer {
    bool succeeded = false;
    NativeValue value;  // empty after a failure
    std::string error;
};

// Fails when there is no such class, and when the method throws.
NativeAnswer callNative(const std::string& className, const NativeCall& call);

// The other way round, for native code that knows a function of the game by its name.
void setGameFunction(const std::string& name, NativeCallback function);
void callGame(const std::string& name, const NativeValue& value = {});

}  // namespace host
