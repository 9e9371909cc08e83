#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "host/NativeBridge.h"
#include "net/JsonRecord.h"

namespace korvalt {

// An app store's own kit, which comes with the phone's build of the game: a native class with static methods.
class Kit {
public:
    explicit Kit(std::string className) : className_(std::move(className)) {}

    bool isThere() const { return host::hasNativeClass(className_); }

    // Android's static methods; one without a signature takes and gives nothing:
    //     kit.call("login", "(IZ)V", {callback, true});
    // False when there is no such method.
    bool call(const std::string& method, const std::string& signature = "",
              const host::NativeArguments& arguments = {}) const {
        return host::callNative(className_, {method, signature, arguments}).succeeded;
    }
    // What it answers; false and "" when it doesn't.
    bool flag(const std::string& method) const { return ask({method, "()Z"}).flag(); }
    std::string text(const std::string& method) const { return ask({method, "()Ljava/lang/String;"}).text(); }

    // Elsewhere methods take and give named values:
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

// What a kit says: the text of a JSON object, or fields.
JsonRecord recordOf(const host::NativeValue& value);

// A price as stores want to read it: 5 and 4.99, not 5.0.
nlohmann::json plain(double number);

}  // namespace korvalt
