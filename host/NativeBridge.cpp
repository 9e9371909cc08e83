#include "host/NativeBridge.h"

#include <algorithm>
#include <exception>

#include "host/Log.h"

namespace host {

namespace {

std::map<std::string, std::map<std::string, NativeMethod>>& classes() {
    static std::map<std::string, std::map<std::string, NativeMethod>> classes;
    return classes;
}

std::string withSlashes(std::string className) {
    std::ranges::replace(className, '.', '/');
    return className;
}

}  // namespace

NativeValue NativeValue::field(const std::string& name) const {
    const auto* fields = std::get_if<NativeFields>(&value_);
    const auto found = fields ? fields->find(name) : NativeFields::const_iterator();
    return fields && found != fields->end() ? found->second : NativeValue();
}

void NativeValue::call(const NativeValue& value) const {
    if (const auto callback = get<NativeCallback>()) callback(value);
}

void setNativeClass(const std::string& name, std::map<std::string, NativeMethod> methods) {
    classes()[withSlashes(name)] = std::move(methods);
}

NativeAnswer callNative(const std::string& className, const std::string& method,
                        const NativeArguments& arguments) {
    NativeAnswer answer;
    const auto methods = classes().find(withSlashes(className));
    const auto found = methods == classes().end() ? NativeMethod() : methods->second[method];
    try {
        if (found) {
            answer.value = found(arguments);
            answer.succeeded = true;
        } else {
            answer.error = "there is no " + className + "." + method;
        }
    } catch (const std::exception& error) {
        answer.error = error.what();
    }
    if (!answer.succeeded) log("native call failed", answer.error);
    return answer;
}

}  // namespace host
