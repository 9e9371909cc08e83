#pragma once

#include <gmock/gmock.h>

#include "base/testing/BaseTest.h"
#include "engine/Stage.h"
#include "net/Modules.h"
#include "net/Screens.h"
#include "net/testing/FakeServer.h"

namespace korvalt {

// What the connection told the player, one word or two each: "login", "toast KV_TIP".
struct ShownScreens {
    std::vector<std::string> shown;
    bool loginOpen = false, waiting = false, loading = false;
    MessageBox box;
    std::function<void(const std::string&)> nameChosen;

    std::vector<std::string> take() { return std::exchange(shown, {}); }
};

class FakeNotices : public ConnectionNotices {
public:
    explicit FakeNotices(ShownScreens& s) : screens_(s) {}
    void showWaiting(bool shown) override { screens_.waiting = shown; }
    void showLoading(bool shown) override { screens_.loading = shown; }
    void showFloatMsg(const std::string& text) override { screens_.shown.push_back("toast " + text); }
    void showDialog(MessageBox box) override {
        screens_.shown.push_back("box " + box.text);
        screens_.box = std::move(box);
    }

private:
    ShownScreens& screens_;
};

class FakeLogin : public LoginScreens {
public:
    explicit FakeLogin(ShownScreens& s) : screens_(s) {}
    void open(LoginFrom) override { show("login", true); }
    void close() override { show("login closed", false); }
    bool opened() const override { return screens_.loginOpen; }
    void createRole(std::function<void(const std::string&)> chosen) override {
        show("role window", screens_.loginOpen);
        screens_.nameChosen = std::move(chosen);
    }
    void handleInvalidName(int code) override {
        screens_.shown.push_back("bad name " + std::to_string(code));
    }
    void closeRoleWindow() override { screens_.nameChosen = nullptr; }
    void showStopServeView(const std::string& notice) override {
        screens_.shown.push_back("closed " + notice);
    }
    void openAccountWindow(std::function<void(const LoginAnswer&)>) override {}
    void openRegisterWindow(Bind, const std::string&, std::function<void(const Account&)>) override {}

private:
    void show(const std::string& what, bool open) {
        screens_.shown.push_back(what);
        screens_.loginOpen = open;
    }

    ShownScreens& screens_;
};

// The login server, scripted by a test. It notes each request as "login.game openid=a&region=5"; an answer
// goes to the oldest request that still waits for one.
class FakeLoginServer {
public:
    std::vector<std::string> heard;

    LoginRequests::Get get() {
        return [this](const std::string& address, const host::Query& query, auto answered) {
            std::string line = address.substr(address.rfind('/') + 1);
            char separator = ' ';
            for (const auto& [name, value] : query) {
                line += separator + name + '=' + value;
                separator = '&';
            }
            heard.push_back(line);
            requests_.push_back(std::make_shared<Request>(std::move(answered)));
            return Subscription(requests_.back());
        };
    }

    // False when nobody waits.
    bool answer(const std::string& json) {
        while (!requests_.empty()) {
            const auto request = requests_.front();
            requests_.erase(requests_.begin());
            if (!request->answered) continue;
            std::exchange(request->answered, nullptr)(json);
            return true;
        }
        return false;
    }

private:
    struct Request : Subscription::Slot {
        explicit Request(std::function<void(const std::string&)> a) : answered(std::move(a)) {}
        void end() override { answered = nullptr; }
        std::function<void(const std::string&)> answered;
    };
    std::vector<std::shared_ptr<Request>> requests_;
};

// The connection with all that belongs to it, between a scripted game server, a scripted login server and a
// player whose screens are notes. Texts are their keys.
class NetTest : public BaseTest {
protected:
    NetTest() : BaseTest("assets/config") {
        makeNetModules(modules, {.socket = server.sockets(), .get = loginServer.get()});
        modules.make<FakeNotices>(Notices, screens);
        modules.make<FakeLogin>(Login, screens);
    }

    void wait(double milliseconds) {
        for (double passed = 0; passed < milliseconds - 1; passed += 1000.0 / 60) {
            clock.advance(1000.0 / 60);
            stage.step();
        }
    }

    FakeServer server;
    FakeLoginServer loginServer;
    ShownScreens screens;
    engine::Stage stage{{.headless = true}};
};

}  // namespace korvalt
