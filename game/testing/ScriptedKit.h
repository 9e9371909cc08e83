#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/Timers.h"
#include "host/NativeBridge.h"

namespace korvalt {

// Stands in for the kit of an app store. It notes each call, compares its arguments with the signature, and
// gives the answers that a test has prepared. Values are returned at once, answers are passed to the method's
// callback later:
//     kit.values["checkLogin"] = true;
//     kit.answers["login"] = [](const host::NativeCall&) { return R"({"ret":0})"; };
// Methods without a prepared answer don't answer.
class ScriptedKit {
public:
    explicit ScriptedKit(const std::string& className) {
        host::setNativeClass(className, [this](const host::NativeCall& call) { return take(call); });
    }

    std::map<std::string, host::NativeValue> values;
    std::map<std::string, std::function<host::NativeValue(const host::NativeCall&)>> answers;
    // The calls, the oldest first, in this form: "login (IZ)V function, true".
    std::vector<std::string> calls;
    bool isMissing = false;  // as if the class had none of its methods

    // Gives another answer to the function that was last passed to this method.
    void answer(const std::string& method, const host::NativeValue& value) { callbacks_[method].call(value); }
    int count(const std::string& method) const {
        return static_cast<int>(
            std::ranges::count_if(calls, [&](auto& call) { return call.starts_with(method + " "); }));
    }

private:
    host::NativeValue take(const host::NativeCall& call) {
        if (isMissing) throw std::runtime_error("no such method");
        std::string line = call.method + " " + call.signature;
        char separator = ' ';
        callbacks_.erase(call.method);
        for (const host::NativeValue& argument : call.arguments) {
            line += separator + describe(argument);
            separator = ',';
            keepCallback(call.method, argument);
            for (const auto& [name, field] : argument.fields()) keepCallback(call.method, field);
        }
        if (!call.signature.empty()) {
            EXPECT_EQ(kindsOf(call.arguments), kindsOf(call.signature)) << line;
        }
        calls.push_back(line);
        if (const auto answer = answers.find(call.method); answer != answers.end())
            setTimeout([callback = callbacks_[call.method], call,
                        answer = answer->second] { callback.call(answer(call)); },
                       0)
                .keepForever();
        const auto value = values.find(call.method);
        return value == values.end() ? host::NativeValue() : value->second;
    }

    void keepCallback(const std::string& method, const host::NativeValue& value) {
        if (value.is<host::NativeCallback>()) callbacks_.emplace(method, value);
    }

    static std::string describe(const host::NativeValue& value) {
        if (value.is<std::string>()) return value.text();
        if (value.is<bool>()) return value.flag() ? "true" : "false";
        if (value.is<host::NativeCallback>()) return "function";
        if (!value.is<host::NativeFields>()) {
            std::string number = std::to_string(value.number());
            number.erase(number.find_last_not_of('0') + 1);
            return number.ends_with('.') ? number.substr(0, number.size() - 1) : number;
        }
        std::string fields;
        for (const auto& [name, field] : value.fields())
            fields += (fields.empty() ? "" : " ") + name + "=" + describe(field);
        return "{" + fields + "}";
    }

    // One letter for each: a text, a flag, or a number or function.
    static std::string kindsOf(const host::NativeArguments& arguments) {
        std::string kinds;
        for (const auto& each : arguments)
            kinds += each.is<std::string>() ? 'L' : each.is<bool>() ? 'Z' : 'I';
        return kinds;
    }
    static std::string kindsOf(const std::string& signature) {
        std::string kinds;
        bool inClass = false;
        for (const char letter : signature.substr(1, signature.find(')') - 1)) {
            if (!inClass) kinds += letter;
            inClass = letter == 'L' || (inClass && letter != ';');
        }
        return kinds;
    }

    std::map<std::string, host::NativeValue> callbacks_;  // by method: the first function of the last call
};

}  // namespace korvalt
