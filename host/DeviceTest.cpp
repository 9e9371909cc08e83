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

TEST(NativeBridge, CallsWhatATestOrAnAdapterPutsInItsPlace) {
    const std::string helper = "com/quillmere/google/GoogleHelper";
    setNativeClass(
        helper,
        {{"login",
          [](const NativeArguments& arguments) {
              arguments[1].call(NativeFields{{"token", arguments[0].text()}, {"count", 3}});
              return true;
          }},
         {"fails", [](const NativeArguments&) -> NativeValue { throw std::runtime_error("no kit"); }}});

    std::string token;
    const NativeCallback done = [&](const NativeValue& answer) {
        token = answer.field("token").text();
        EXPECT_EQ(answer.field("count").number(), 3);
        EXPECT_EQ(answer.field("missing").text(), "");
    };
    EXPECT_TRUE(callNative("com.quillmere.google/GoogleHelper", "login", {"abc", done}).value.flag());
    EXPECT_EQ(token, "abc");

    EXPECT_EQ(callNative(helper, "fails").error, "no kit");
    for (const auto& answer :
         {callNative(helper, "fails"), callNative(helper, "missing"), callNative("Missing", "a")}) {
        EXPECT_FALSE(answer.succeeded);
        EXPECT_FALSE(answer.value.flag());
        EXPECT_NE(answer.error, "");
    }
}

}  // namespace host
