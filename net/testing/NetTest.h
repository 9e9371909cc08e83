#pragma once

#include "base/Language.h"
#include "engine/Label.h"
#include "net/Login.h"
#include "net/Modules.h"
#include "net/testing/FakeServer.h"
#include "ui/testing/UiTest.h"

namespace korvalt {

// Login screens that only note what they are asked to do.
class FakeLogin : public LoginScreens {
public:
    bool isOpen = false, loading = false;
    std::string notice;
    int refusedName = 0;
    std::function<void(const std::string&)> nameChosen;

    void open() override { isOpen = true; }
    void close() override { isOpen = false; }
    bool opened() const override { return isOpen; }
    void adapt(const LoginLook&) override {}
    void showLoading(bool shown) override { loading = shown; }
    void createRole(std::function<void(const std::string&)> chosen) override {
        nameChosen = std::move(chosen);
    }
    void handleInvalidName(int code) override { refusedName = code; }
    void closeRoleWindow() override { nameChosen = nullptr; }
    void showStopServeView(const std::string& text) override { notice = text; }
    void openAccountWindow(std::function<void(const LoginAnswer&)>) override {}
    void openRegisterWindow(Bind, const std::string&, std::function<void(const Account&)>) override {}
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
            const auto request = std::make_shared<Request>(std::move(answered));
            if (!line.starts_with("event.game")) requests_.push_back(request);  // nobody waits for that
            return Subscription(request);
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
// player.
class NetTest : public UiTest {
protected:
    NetTest() {
        makeNetModules(modules, {.socket = server.sockets(), .get = loginServer.get()});
        modules.make<FakeLogin>(Login).isOpen = false;
    }

    static FakeLogin& login() { return static_cast<FakeLogin&>(*Login); }

    // What boxes and messages say, once those that close are gone.
    std::vector<std::string> told() {
        pilot.wait(0.5f);
        std::vector<std::string> texts;
        const auto visit = [&](auto& self, const engine::Node& node) -> void {
            if (!node.visible()) return;
            if (const auto* label = dynamic_cast<const engine::Label*>(&node);
                label && node.name() == "message")
                texts.push_back(label->text());
            for (const auto& child : node.children()) self(self, *child);
        };
        visit(visit, engine::stage().root());
        return texts;
    }
    static std::vector<std::string> textsOf(const std::vector<const char*>& keys) {
        std::vector<std::string> texts;
        for (const char* key : keys) texts.push_back(phrase(key));
        return texts;
    }

    FakeServer server;
    FakeLoginServer loginServer;
};

}  // namespace korvalt
