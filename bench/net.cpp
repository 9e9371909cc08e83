/*
 * Compares the way of a message through the transport with bare protobuf decoding of the same
 * bytes, then times the frames of a running game while 10,000 messages come in. The first part has
 * no network: the socket factory keeps the socket's events in a global, and calling `received` on
 * them plays the server. Its stage and modules end with their function, before the second part
 * makes a game of its own. Both parts count arrivals in `heard`, which the second needs to know
 * when a burst is over.
 */
#include <algorithm>
#include <chrono>
#include <limits>
#include <string>

#include "base/Modules.h"
#include "bench/Game.h"
#include "bench/Ratio.h"
#include "engine/Stage.h"
#include "host/Clock.h"
#include "host/Files.h"
#include "host/Log.h"
#include "net/Modules.h"
#include "net/Transport.h"
#include "protocol/Messages.h"
#include "protocol/mail.pb.h"
#include "protocol/player.pb.h"
#include "ui/Modules.h"

using namespace korvalt;

namespace {

// Drops whatever the transport sends, so that the measured time has no sending in it.
struct Silence : Socket {
    void sendText(std::string) override {}
    void sendBinary(std::string) override {}
};

constexpr int messages = 10'000;

SocketEvents events;
long heard = 0;

// Puts four bytes before the payload: the id and the size, two bytes each, the high one first. A
// size of 300 becomes 1 and 44. Higher bits are cut off, so a payload must stay below 65,536
// bytes.
std::string frameOf(const google::protobuf::Message& message) {
    const std::string payload = message.SerializeAsString();
    const int id = idOf(message), size = static_cast<int>(payload.size());
    return std::string{static_cast<char>(id >> 8), static_cast<char>(id), static_cast<char>(size >> 8),
                       static_cast<char>(size)} +
           payload;
}

// A connection that has worked for some milliseconds leaves the rest to the next frame. Waits without
// sleeping, which would slow down what comes next.
void waitForNextFrame() {
    const double end = host::getTimer() + 18;
    while (host::getTimer() < end) {
    }
}

// Gives the transport a fresh frame in which to deal with messages that it left over.
void finishFrame() {
    waitForNextFrame();
    engine::stage().step();
}

// Both sides decode the same bytes, as the payload is the frame without its four leading bytes.
// Everything is encoded before the measuring, and the handler only counts. The subscription has to
// live until printRatio is done.
template <class Message>
void compare(const char* what, double limit, const Message& message, int count) {
    const std::string frame = frameOf(message), payload = frame.substr(4);
    const Subscription handler = Transport->on<Message>([](const Message&) { ++heard; });
    Message decoded;
    printRatio(
        what, limit,
        [&] {
            for (int i = 0; i < count; ++i) events.received(frame);
        },
        [&] {
            for (int i = 0; i < count; ++i) decoded.ParseFromString(payload);
        },
        finishFrame);
}

pb::SseResource resources() {
    pb::SseResource message;
    for (int type = 1; type <= 5; ++type) {
        auto& resource = *message.add_res();
        resource.set_type(static_cast<pb::SseResource::Type>(type));
        resource.set_base(123456);
        resource.set_fspeed(250000);
        resource.set_full(2000000);
        resource.set_protect(5000);
        resource.set_basespeed(200000);
    }
    message.set_update(1'700'000'000);
    return message;
}

// Stops at the first mail that reaches 60,000 bytes, so the size still fits the two bytes that
// frameOf() has for it. The new mail is already part of mail_size(), so the ids begin at 1.
pb::SseMail mails() {
    pb::SseMail message;
    while (message.ByteSizeLong() < 60'000) {
        auto& mail = *message.add_mail();
        mail.set_id(message.mail_size());
        mail.mutable_text()->set_sendername("Ada of the Northern Shore");
        mail.mutable_text()->set_title("About the harvest");
        mail.mutable_text()->set_text("We send three ships before nightfall. Keep the gate open for them.");
    }
    return message;
}

double millisecondsOf(auto&& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// The waiting comes before the clock starts, so it isn't part of the result.
double millisecondsOfFrame(auto&& first) {
    waitForNextFrame();
    return millisecondsOf([&] {
        first();
        engine::stage().step();
        engine::stage().mustDraw();
        engine::stage().draw();
    });
}

// Measures a burst of messages in the city, where all models listen. The longest frame of a burst counts, and
// of several bursts the best one.
void burst() {
    Game game;
    game.server.send(resources());
    const std::string frame = frameOf(resources());
    const Subscription handler = Transport->on<pb::SseResource>([] { ++heard; });
    constexpr double longest = std::numeric_limits<double>::max();
    double usual = longest, busy = longest;
    for (int i = 0; i < 10; ++i) {
        // Quiet frames are measured before each burst, so both numbers come from the same stretch
        // of time. The best of all hundred is the usual one.
        for (int j = 0; j < 10; ++j) usual = std::min(usual, millisecondsOfFrame([] {}));
        heard = 0;
        double most = millisecondsOfFrame([&] {
            // All messages are sent within one measured frame. Those that the transport puts off
            // are heard in later frames, which the loop below measures until the count is full.
            for (int j = 0; j < messages; ++j) game.server.sendFrame(frame);
        });
        while (heard < messages) most = std::max(most, millisecondsOfFrame([] {}));
        busy = std::min(busy, most);
    }
    std::printf("%-60s %6.2f times (at most 2)   %.3f ms, %.3f ms\n",
                "a frame during a burst of 10,000 messages : another", busy / usual, busy, usual);
}

void compareWithDecoding() {
    host::openFolders("build/assets", "build/bench");
    host::setDebugFlag(false);
    engine::Stage stage({.headless = true});
    Modules modules;
    makeBaseModules(modules);
    makeUiModules(modules);
    makeNetModules(modules, {.socket = [](const std::string&, SocketEvents e) {
                       // Must have happened before compare() runs, which feeds its frames in
                       // through these events.
                       events = std::move(e);
                       return std::make_unique<Silence>();
                   }});
    Transport->Connect("127.0.0.1", "1", "a");
    compare("a small message from its frame to its handler : decoding it", 2, resources(), 1000);
    compare("a message of 60 KB : decoding it", 1.1, mails(), 10);
}

}  // namespace

int main() {
    compareWithDecoding();
    burst();
}
