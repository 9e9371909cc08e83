#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "host/NativeBridge.h"
#include "net/JsonRecord.h"

namespace korvalt {

// The kit of an app store. It is a native class with static methods, and comes with the build for that store.
class Kit {
public:
    explicit Kit(std::string className) : className_(std::move(className)) {}

    bool isThere() const { return host::hasNativeClass(className_); }

    // For Android's static methods. One without a signature has no arguments and no result:
    //     kit.call("login", "(IZ)V", {callback, true});
    // False when there is no such method.
    bool call(const std::string& method, const std::string& signature = "",
              const host::NativeArguments& arguments = {}) const {
        return host::callNative(className_, {method, signature, arguments}).succeeded;
    }
    // Calls a method for its result: false or "" when there is none.
    bool flag(const std::string& method) const { return ask({method, "()Z"}).flag(); }
    std::string text(const std::string& method) const { return ask({method, "()Ljava/lang/String;"}).text(); }

    // For other systems, where methods take and return named values:
    //     kit.callNamed("login", {{"loginFunc", callback}});
    bool callNamed(const std::string& method, const host::NativeFields& arguments = {}) const {
        return host::callNative(className_, {method, "", {arguments}}).succeeded;
    }
    host::NativeValue askNamed(const std::string& method) const { return ask({method, "", {}}); }

private:
    host::NativeValue ask(const host::NativeCall& call) const {
        return host::callNative(className_, call).value;
    }

    std::string className_;
};

// Reads what a kit answers: the text of a JSON object, or named fields.
JsonRecord recordOf(const host::NativeValue& value);

// A price in the form that stores expect: 5 and 4.99, not 5.0.
nlohmann::json plain(double number);

}  // namespace korvalt
