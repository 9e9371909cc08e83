// Opens every window of the list, and does to it what players, the server and bad luck do.
#include "app/Windows.h"

#include <gtest/gtest.h>

#include "app/Modules.h"
#include "base/DBCManager.h"
#include "engine/Label.h"
#include "engine/Pilot.h"
#include "host/Device.h"
#include "net/Transport.h"
#include "net/testing/NetTest.h"
#include "protocol/session.pb.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"
#include "state/CityData.h"

namespace korvalt {
namespace {

struct Screen {
    const char* name;
    int height;
};
constexpr Screen screens[] = {{"Short", 853}, {"Tall", 1422}};

std::vector<std::string> names() {
    WindowList windows;
    listWindows(windows);
    std::vector<std::string> names;
    for (const auto& [name, make] : windows.all()) names.push_back(name);
    return names;
}

// A player who has just come in, and a server that can be made to tell everything again.
class WindowsTest : public testing::TestWithParam<std::tuple<std::string, Screen>> {
protected:
    WindowsTest() {
        makeModules(modules, {.socket = [this](const std::string& address, SocketEvents events) {
                        receive = events.received;
                        events.received = [this](std::string_view frame) {
                            frames.emplace_back(frame);
                            receive(frame);
                        };
                        return webSocket(address, std::move(events));
                    }});
        host::setDebugFlag(false);
        if (!Login) modules.make<FakeLogin>(Login);
        DBCManager->loadAll();
        server::Client login(server.address());
        login.logIn("Ann");
        Transport->Connect("127.0.0.1", server.port(), login.authentication);
        EXPECT_TRUE(pilot.until([] { return CityData->level(Building::Castle) == 1; }));
    }

    // So that every model tells its listeners anew; with the authentication it is another login.
    void tellAgain(bool login = false) {
        const auto authentication = static_cast<char>(idOf<pb::SseAuthState>() & 0xff);
        for (const std::string& frame : std::vector(frames))
            if (login || frame[1] != authentication) receive(frame);
    }
    // The server may answer meanwhile.
    void wait(float seconds) {
        (void)pilot.until([] { return false; }, seconds);
    }
    engine::Handle<Dialog> open() {
        DialogManager->closeAllAndKillQueue(true);
        wait(0.5f);
        return openWindow(std::get<0>(GetParam()));
    }

    // What a finger can press now.
    static std::vector<engine::Vec2> buttons(const engine::Node& around) {
        std::vector<engine::Vec2> places;
        const engine::Size screen = engine::stage().size();
        each(around, [&](const engine::Node& node) {
            const auto* widget = dynamic_cast<const Widget*>(&node);
            const engine::Rect frame = node.screenFrame();
            const engine::Vec2 middle{frame.x + frame.width / 2, frame.y + frame.height / 2};
            if (widget && widget->pressable() &&
                engine::Rect{0, 0, screen.width, screen.height}.contains(middle))
                places.push_back(middle);
        });
        return places;
    }
    static void each(const engine::Node& node, const std::function<void(const engine::Node&)>& visit) {
        if (!node.visible()) return;
        visit(node);
        for (const auto& child : node.children()) each(*child, visit);
    }

    host::TestFolders folders{"build/assets"};
    engine::Pilot pilot{{.width = 640, .height = std::get<1>(GetParam()).height}};
    server::LocalServer server;
    std::vector<std::string> frames;
    std::function<void(std::string_view)> receive;
    Modules modules;
};

TEST_P(WindowsTest, ClosesHalfwayWhileEverythingIsToldAgain) {
    for (const float seconds : {0.f, 0.15f}) {
        auto window = open();
        ASSERT_TRUE(window);
        pilot.wait(seconds);
        window->close();
        tellAgain();
        wait(0.1f);
        tellAgain();
        wait(0.5f);
        EXPECT_FALSE(window);
        tellAgain();
    }
}

TEST_P(WindowsTest, IsOpenWhileEverythingIsToldAgain) {
    auto window = open();
    wait(0.5f);
    tellAgain();
    wait(0.5f);
    ASSERT_TRUE(window);
    pilot.picture("window_" + std::get<0>(GetParam()) + "_" + std::get<1>(GetParam()).name);
    each(window->root(), [](const engine::Node& node) {
        if (const auto* label = dynamic_cast<const engine::Label*>(&node))
            EXPECT_FALSE(label->text().starts_with("KV_")) << "a text is missing in " << node.name();
    });
    tellAgain(true);
    wait(0.5f);
}

TEST_P(WindowsTest, EachButtonCanBeTapped) {
    engine::Handle<Dialog> window;
    for (size_t next = 0;; ++next) {
        if (!window || DialogManager->getActivityDialog() != window.get()) {
            window = open();
            wait(0.5f);
            ASSERT_TRUE(window);
        }
        const auto places = buttons(window->root());
        if (next >= places.size()) break;
        pilot.tap(places[next]);
        wait(0.3f);
        tellAgain();
    }
}

INSTANTIATE_TEST_SUITE_P(All, WindowsTest,
                         testing::Combine(testing::ValuesIn(names()), testing::ValuesIn(screens)),
                         [](const auto& info) {
                             return std::get<0>(info.param) + std::get<1>(info.param).name;
                         });

}  // namespace
}  // namespace korvalt
