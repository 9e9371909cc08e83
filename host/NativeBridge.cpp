/*
 * Connects the game and native classes by name, in both directions. Classes and game functions are
 * registered in two maps, and a call looks its target up and passes NativeValues. A missing target
 * or a thrown std::exception is logged, and callNative() also returns it as an error. The maps
 * have no lock, so they belong to one thread.
 */
#include "host/NativeBridge.h"

#include <algorithm>
#include <exception>

#include "host/Log.h"

namespace host {

namespace {

std::map<std::string, NativeClass>& classes() {
    static std::map<std::string, NativeClass> classes;
    return classes;
}

std::map<std::string, NativeCallback>& gameFunctions() {
    static std::map<std::string, NativeCallback> functions;
    return functions;
}

// Makes both spellings one key: "a.b.C" becomes "a/b/C".
std::string withSlashes(std::string className) {
    std::ranges::replace(className, '.', '/');
    return className;
}

}  // namespace

// Gives an empty value when the name is missing or this isn't a set of fields, so calls can be
// chained without checks.
NativeValue NativeValue::field(const std::string& name) const {
    const auto* fields = std::get_if<NativeFields>(&value_);
    const auto found = fields ? fields->find(name) : NativeFields::const_iterator();
    return fields && found != fields->end() ? found->second : NativeValue();
}

void NativeValue::call(const NativeValue& value) const {
    // Runs a copy of the function. Does nothing when this value holds another kind or an empty
    // function.
    if (const auto callback = get<NativeCallback>()) callback(value);
}

void setNativeClass(const std::string& name, NativeClass answers) {
    classes()[withSlashes(name)] = std::move(answers);
}

bool hasNativeClass(const std::string& name) { return classes().contains(withSlashes(name)); }

NativeAnswer callNative(const std::string& className, const NativeCall& call) {
    NativeAnswer answer;
    const auto found = classes().find(withSlashes(className));
    try {
        if (found != classes().end()) {
            answer.value = found->second(call);
            // After the call, so an exception leaves it false.
            answer.succeeded = true;
        } else {
            answer.error = "there is no " + className;
        }
    } catch (const std::exception& error) {
        answer.error = error.what();
    }
    if (!answer.succeeded) log("native call failed", call.method + ": " + answer.error);
    return answer;
}

void setGameFunction(const std::string& name, NativeCallback function) {
    gameFunctions()[name] = std::move(function);
}

void callGame(const std::string& name, const NativeValue& value) {
    // The wrapping copies the function, so it may register another under its own name while it
    // runs.
    if (const auto found = gameFunctions().find(name); found != gameFunctions().end())
        NativeValue(found->second).call(value);
    else
        log("native code calls what the game doesn't have", name);
}

}  // namespace host
