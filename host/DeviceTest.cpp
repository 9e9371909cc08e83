#include "host/Device.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "host/NativeBridge.h"

namespace host {

TEST(Device, TellsItsFacts) {
    EXPECT_EQ(device().systemName, "Linux");
    EXPECT_FALSE(device().systemVersion.empty());
    EXPECT_FALSE(device().model.empty());
}

TEST(NativeBridge, CallsWhatATestOrAPhonePutsInItsPlace) {
    const std::string helper = "com/quillmere/google/GoogleHelper";
    setNativeClass(helper, [](const NativeCall& call) -> NativeValue {
        if (call.method != "login") throw std::runtime_error("no " + call.method);
        call.arguments[1].call(NativeFields{{"token", call.arguments[0].text()}, {"count", 3}});
        return call.signature == "(Ljava/lang/String;I)Z";
    });

    std::string token;
    const NativeCallback done = [&](const NativeValue& answer) {
        token = answer.field("token").text();
        EXPECT_EQ(answer.field("count").number(), 3);
        EXPECT_EQ(answer.field("missing").text(), "");
    };
    const NativeCall login = {"login", "(Ljava/lang/String;I)Z", {"abc", done}};
    EXPECT_TRUE(callNative("com.quillmere.google/GoogleHelper", login).value.flag());
    EXPECT_EQ(token, "abc");

    EXPECT_EQ(callNative(helper, {"pay"}).error, "no pay");
    for (const auto& answer : {callNative(helper, {"pay"}), callNative("Missing", login)}) {
        EXPECT_FALSE(answer.succeeded);
        EXPECT_FALSE(answer.value.flag());
        EXPECT_NE(answer.error, "");
    }
}

}  // namespace host
