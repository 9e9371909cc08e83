// The server says what no server should: every message, with numbers, texts and lists beyond all sense, while
// the windows that show them are open and a monkey taps. The sanitisers find the faults. All that happens in
// a run follows from its seed, so that a failed one can be repeated:
//     KORVALT_SEED=17 build/asan/app_test --gtest_filter='UnderFire*'
#include <google/protobuf/stubs/logging.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/Modules.h"
#include "app/testing/Buttons.h"
#include "app/testing/Nonsense.h"
#include "app/testing/OtherWindows.h"
#include "base/DBCManager.h"
#include "engine/Pilot.h"
#include "engine/TextInput.h"
#include "host/Device.h"
#include "host/testing/Fuzz.h"
#include "host/testing/TestFolders.h"
#include "net/GameMain.h"
#include "net/PlatformManager.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"
#include "protocol/session.pb.h"
#include "server/Changes.h"
#include "server/World.h"
#include "server/testing/Riches.h"
#include "ui/Dialog.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using google::protobuf::Message;

// The client, a server without a network whose rules are the real ones, and the monkey.
class Battlefield {
public:
    explicit Battlefield(unsigned seed) : seed_(seed), nonsense_(seed) {
        host::setDebugFlag(false);
        makeModules(modules_, {.socket = server_.sockets()});
        addOtherWindows(*Windows);
        DBCManager->loadAll();
        PlatformManager->init("");
        Config->setUid("8");
        server::enrich(ada_);
        for (const std::uint16_t id : messageIds)
            if (const auto message = makeMessage(id); message->GetDescriptor()->name().starts_with("Sse"))
                kinds_.push_back(id);
        server_.asked = [this](const Message& request) { answer(request); };
    }

    // Some windows; each seed takes the next ones.
    void fight() {
        constexpr unsigned most = 20;
        std::vector<std::string> windows;
        for (const auto& [name, open] : Windows->all()) windows.push_back(name);
        for (unsigned i = 0; i < most; ++i) {
            if (!server_.connected() || nonsense_.once(10)) enter();
            openWindow(windows[(seed_ * most + i) % windows.size()]);
            for (int rounds = 0; rounds < 3; ++rounds) {
                exaggerate();
                pass(0.1f);
                for (int shots = 0; shots < 5; ++shots) shoot();
                pass(0.1f);
                tap();
            }
            engine::stage().draw();
            DialogManager->closeAll(true);
        }
    }

private:
    void enter() {
        GameMain->initServer();
        server_.open();
        pb::SseAuthState state;
        state.set_pass(true);
        state.set_type(0);
        state.set_leftmin(0);
        state.set_servertime(ada_.now());
        server_.send(state);
        pass(0.5f);
    }

    void answer(const Message& request) {
        if (request.GetDescriptor() == pb::SceInit::descriptor()) {
            for (int i = 0; i < server::Player::descriptor()->field_count(); ++i)
                tellPart(*server::Player::descriptor()->field(i));
        } else if (request.GetDescriptor() == pb::SceHeartBeat::descriptor()) {
            pb::SseHeartBeat beat;
            beat.set_now(ada_.now());
            say(beat);
        } else if (const auto answer = world_.answer(ada_, request)) {
            server::tellAnswer(*answer, [this](const Message& message) { say(message); });
        }
    }
    void tellPart(const google::protobuf::FieldDescriptor& part) {
        if (!part.message_type() || !part.message_type()->full_name().starts_with("pb.Sse")) return;
        server::tellChanges(nullptr, ada_.GetReflection()->GetMessage(ada_, &part), ada_.now(),
                            [this](const Message& message) { say(message); });
    }
    // In the next step, as over a network.
    void say(const Message& message) {
        nonsense_.learn(message);
        said_.emplace_back(message.New())->CopyFrom(message);
        known_[idOf(message)] = said_.back();
    }

    // All that the client knows, with absurd numbers for some of it.
    void exaggerate() {
        nonsense_.changeSubject();
        for (const auto& [kind, message] : std::map(known_)) {
            const std::unique_ptr<Message> lie(message->New());
            lie->CopyFrom(*message);
            nonsense_.exaggerate(*lie);
            send(*lie);
        }
    }
    // Either nothing but nonsense, or what would make sense without a few lies.
    void shoot() {
        const std::uint16_t kind = nonsense_.oneOf(kinds_);
        const auto message = makeMessage(kind);
        const auto known = known_.find(kind);
        if (known != known_.end() && !nonsense_.once(3)) {
            message->CopyFrom(*known->second);
            nonsense_.spoil(*message, 5 + nonsense_.below(50));
        } else {
            nonsense_.spoil(*message, 1 + nonsense_.below(3));
        }
        send(*message);
    }
    void send(const Message& message) {
        constexpr std::size_t largest = 65'535;
        if (server_.connected() && message.ByteSizeLong() <= largest) server_.send(message);
    }

    void tap() {
        const Dialog* dialog = DialogManager->topDialog();
        const auto places = buttons(dialog ? dialog->root() : engine::stage().root());
        if (places.empty()) return;
        const engine::Vec2 place = nonsense_.oneOf(places);
        if (nonsense_.once(8)) return pilot_.fling(place, {0, nonsense_.once(2) ? 300.f : -300.f});
        pilot_.tap(place);
        if (engine::stage().textInput().field()) engine::stage().textInput().type(nonsense_.text());
    }

    void pass(float seconds) {
        for (float gone = 0; gone < seconds; gone += 0.05f) {
            for (const auto& message : std::exchange(said_, {})) send(*message);
            pilot_.wait(0.05f);
        }
        world_.pass(static_cast<int>(host::getTime()));
    }

    const unsigned seed_;
    Nonsense nonsense_;
    host::TestFolders folders_;
    engine::Pilot pilot_;
    FakeServer server_;
    server::World world_{static_cast<int>(host::getTime())};
    server::Player& ada_ = world_.admit("8", 1, "Ada");
    std::vector<std::uint16_t> kinds_;
    std::vector<std::shared_ptr<Message>> said_;
    std::map<std::uint16_t, std::shared_ptr<const Message>> known_;  // as it was said last
    Modules modules_;
};

TEST(UnderFireTest, NoMessageBringsTheClientDown) {
    host::Device& device = host::device();
    const host::Device before = device;
    const char* wanted = std::getenv("KORVALT_SEED");
    const host::TestFolders shipped;
    engine::Stage stage(
        {.width = 160, .height = 240, .headless = true});  // keeps the pictures from one run to the next
    device.quit = device.restart = [] {};
    const google::protobuf::LogSilencer aboutTexts;
    const host::FaultsAlone log;
    const auto end = host::endOfFuzz(10);
    for (unsigned seed = wanted ? std::atoi(wanted) : 1; std::chrono::steady_clock::now() < end; ++seed) {
        std::fprintf(stderr, "KORVALT_SEED=%u\n", seed);
        Battlefield(seed).fight();
        if (wanted) break;
    }
    device = before;
}

}  // namespace
}  // namespace korvalt
