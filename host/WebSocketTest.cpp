/*
 * Runs the client socket against servers scripted in each test, whose lambdas run on the threads
 * of TestServer and speak raw frames through greet, frame and readFrame. The socket's callbacks
 * append to seen on the test's own thread, so seen needs no lock. What a server thread hands over
 * is an atomic or, like heard, is read only after one is set. Servers are declared before their
 * sockets, so the sockets go first and no server thread is left waiting for a client while it is
 * joined.
 */
#include "host/WebSocket.h"

#include <gmock/gmock.h>
#include <openssl/evp.h>
#include <openssl/sha.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <optional>

#include "host/testing/TestServer.h"
#include "host/testing/Wait.h"

namespace host {

using testing::ElementsAre;
using testing::HasSubstr;
using Client = TestServer::Client;

// The server's side of the protocol, written by hand so that a test can also break its rules.
void greet(Client& client) {
    const std::string head = client.readHead(), field = "Sec-WebSocket-Key: ";
    const std::size_t begin = head.find(field) + field.size();
    // The key runs from behind the field's name to the end of its line. The client accepts the
    // handshake only if it gets back the Base64 form of the SHA-1 of that key with this fixed text
    // behind it.
    const std::string accepted =
        head.substr(begin, head.find("\r\n", begin) - begin) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    // The 20 bytes of the digest become 28 characters and a closing zero, which fits into 40. The
    // zero is what lets a string be made from the buffer below.
    unsigned char digest[SHA_DIGEST_LENGTH], encoded[40];
    SHA1(reinterpret_cast<const unsigned char*>(accepted.data()), accepted.size(), digest);
    EVP_EncodeBlock(encoded, digest, sizeof digest);
    client.send(
        "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: "
        "Upgrade\r\nSec-WebSocket-Accept: " +
        std::string(reinterpret_cast<char*>(encoded)) + "\r\n\r\n");
}

enum Kind : char { Text = 1, Binary = 2, Close = 8 };

// Server frames carry no mask. The first byte marks a whole message: 0x80 | Binary is the \x82
// that some tests write by hand. From 126 bytes on, \x7E announces a length of two bytes, high one
// first, so 60'000 goes out as EA 60. Content must stay below 64 KB, since the longer form isn't
// written here.
std::string frame(Kind kind, const std::string& content) {
    std::string result{static_cast<char>(0x80 | kind)};
    if (content.size() < 126) return result + static_cast<char>(content.size()) + content;
    return result + '\x7E' + static_cast<char>(content.size() >> 8) + static_cast<char>(content.size()) +
           content;
}

// One whole message of the client, of less than 64 KB, with its kind in front.
std::string readFrame(Client& client) {
    const std::string head = client.read(2);
    if (head.size() < 2) return "gone";
    // The top bit only says that a mask follows, as it does in each frame of a client.
    std::size_t size = head[1] & 0x7F;
    if (size == 126) {
        const std::string length = client.read(2);
        // Without the casts, a byte such as 0xEA could count as negative where char is signed, and
        // would spoil the upper bits of the size.
        size = static_cast<unsigned char>(length[0]) << 8 | static_cast<unsigned char>(length[1]);
    }
    const std::string mask = client.read(4);
    std::string content = client.read(size);
    // The mask repeats every four bytes, and applying it a second time gives back the original.
    for (std::size_t i = 0; i < content.size(); ++i) content[i] ^= mask[i % 4];
    return std::to_string(head[0] & 0x0F) + ":" + content;
}

// The callbacks from events() hold a pointer to the fixture, which outlives the sockets because
// those are locals of the test bodies.
class WebSocketTest : public testing::Test {
protected:
    WebSocket::Events events() {
        return {.opened = [this] { seen.push_back("opened"); },
                .received = [this](std::string_view message) { seen.push_back(std::string(message)); },
                .closed = [this] { seen.push_back("closed"); },
                .failed = [this](const std::string& reason) { seen.push_back("failed: " + reason); }};
    }

    std::vector<std::string> seen;
};

TEST_F(WebSocketTest, SpeaksBothWaysInOrder) {
    const std::string large(60'000, 'x');
    std::vector<std::string> heard;
    // Set after the last write to heard, so once the test sees it, heard is complete and no longer
    // changes.
    std::atomic<bool> done = false;
    TestServer server([&](Client& client) {
        greet(client);
        for (int i = 0; i < 3; ++i) heard.push_back(readFrame(client));
        // The explicit length of 2 keeps the leading zero byte from ending the string. The text
        // message must not show up in seen.
        client.send(frame(Binary, std::string("\0\xFF", 2)) + frame(Text, "ignored") + frame(Binary, large) +
                    frame(Close, "\x03\xE8"));
        heard.push_back(readFrame(client));
        done = true;
    });
    // Empty at first, because the opened callback has to name the socket before it is constructed.
    std::optional<WebSocket> socket;
    WebSocket::Events listen = events();
    listen.opened = [&] { socket->sendText("a,uid,secret"); };
    socket.emplace("ws://localhost:" + server.port, listen);
    socket->sendBinary("early");
    socket->sendBinary(large);
    EXPECT_TRUE(waitUntil([&] { return seen.size() == 3 && done; }));
    EXPECT_THAT(seen, ElementsAre(std::string("\0\xFF", 2), large, "closed"));
    EXPECT_THAT(heard, ElementsAre("1:a,uid,secret", "2:early", "2:" + large, "8:\x03\xE8"));
}

TEST_F(WebSocketTest, TellsEveryFailureOnce) {
    TestServer refuses([](Client& client) { client.send("HTTP/1.1 403 Forbidden\r\n\r\n"); });
    TestServer hangsUp([](Client& client) {
        greet(client);
        // The last frame stops before its length, so the connection breaks in the middle of a
        // message. "last words" may still arrive first, which is why the check below looks at the
        // last event.
        client.send(frame(Binary, "last words") + "\x82\x7E");
    });
    TestServer floods([](Client& client) {
        greet(client);
        client.send("\x82\x7F" + std::string("\0\0\1\0\0\0\0\0", 8));  // a message of a terabyte
        // Keeps the connection open until the client reacts; returning at once would hang up, and
        // the failure could then come from that instead of the size.
        readFrame(client);
    });
    const std::string local = "ws://127.0.0.1:";
    for (const std::string& address : {local + refuses.port, local + hangsUp.port, local + floods.port,
                                       local + "1", std::string("http://localhost")}) {
        seen.clear();
        const WebSocket socket(address, events());
        EXPECT_TRUE(waitUntil([&] { return !seen.empty() && seen.back().starts_with("failed: "); }))
            << address;
        // Gives a second failure time to arrive before the count.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        runPosted();
        EXPECT_EQ(std::ranges::count_if(seen, [](auto& event) { return event.starts_with("failed: "); }), 1);
    }
}

TEST_F(WebSocketTest, TrustsOnlyTheServerThatItsCertificateNames) {
    TestServer server(
        [](Client& client) {
            greet(client);
            client.send(frame(Binary, "hello"));
            // Hanging up right after the message could add "closed" to seen before it is compared.
            client.waitForHangUp();
        },
        true);
    const auto connect = [&](const std::string& host) {
        seen.clear();
        const WebSocket socket("wss://" + host + ":" + server.port, events());
        // Ends either with "opened" and "hello" or with a single failure. The result is ignored
        // because the expectations after each call compare seen anyway.
        waitUntil([&] { return seen.size() == 2 || (seen.size() == 1 && seen[0].starts_with("failed")); });
    };
    connect("localhost");
    EXPECT_THAT(seen, ElementsAre(HasSubstr("certificate verify failed")));

    setenv("SSL_CERT_FILE", server.certificateFile.c_str(), 1);
    connect("localhost");
    EXPECT_THAT(seen, ElementsAre("opened", "hello"));
    connect("127.0.0.1");
    EXPECT_THAT(seen, ElementsAre(HasSubstr("certificate verify failed")));
    // The environment belongs to the whole process, so later tests would otherwise inherit it.
    unsetenv("SSL_CERT_FILE");
}

TEST_F(WebSocketTest, ABurstIsSpreadOverFrames) {
    constexpr int burst = 10'000;
    std::atomic<bool> sent = false;
    TestServer server([&](Client& client) {
        greet(client);
        std::string frames;
        for (int i = 0; i < burst; ++i) frames += frame(Binary, std::to_string(i));
        client.send(frames);
        sent = true;
        client.waitForHangUp();
    });
    const WebSocket socket("ws://127.0.0.1:" + server.port, events(), 1000);
    std::size_t most = 0;
    // One more than the burst, for "opened", which also puts the first message at index 1.
    while (seen.size() < burst + 1) {
        const std::size_t before = seen.size();
        runPosted();
        most = std::max(most, seen.size() - before);
    }
    EXPECT_LE(most, 1000u);
    EXPECT_EQ(seen[1], "0");
    EXPECT_EQ(seen.back(), std::to_string(burst - 1));
}

TEST_F(WebSocketTest, LettingGoInsideACallbackEndsItAtOnce) {
    std::atomic<int> goodbyes = 0;
    TestServer server([&](Client& client) {
        greet(client);
        for (int i = 0; i < 100; ++i) client.send(frame(Binary, "message"));
        if (readFrame(client).starts_with("8:")) ++goodbyes;
    });
    std::unique_ptr<WebSocket> socket;
    const auto captured = std::make_shared<int>(0);
    WebSocket::Events listen = events();
    listen.received = [&, captured](std::string_view) {
        // Destroys the socket while its own callback runs. The next line still uses what the
        // lambda captured, so the callback must survive until it returns.
        socket.reset();
        seen.push_back("let go");
    };
    socket = std::make_unique<WebSocket>("ws://127.0.0.1:" + server.port, listen);
    // Drops the test's own copy of the callbacks. After that, a count of 1 for captured proves
    // that the socket has released its copies too.
    listen = {};
    EXPECT_TRUE(waitUntil([&] { return goodbyes == 1; }));
    runPosted();
    EXPECT_THAT(seen, ElementsAre("opened", "let go"));
    EXPECT_EQ(captured.use_count(), 1);

    { const WebSocket unopened("ws://127.0.0.1:" + server.port, events()); }
    EXPECT_EQ(seen.size(), 2u);
}

TEST_F(WebSocketTest, LettingGoWhileItConnectsHangsUp) {
    std::atomic<int> clients = 0;
    TestServer server([&](Client& client) {
        ++clients;
        client.waitForHangUp();
        --clients;
    });
    for (int i = 0; i < 300; ++i) {
        const WebSocket socket("ws://127.0.0.1:" + server.port, events());
        // The growing pause, from 0 to 299 microseconds, lets the destructor strike at different
        // stages of connecting.
        std::this_thread::sleep_for(std::chrono::microseconds(i));
    }
    // Lets the server accept late connections first; otherwise the count could be 0 merely because
    // they hadn't been counted yet.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_TRUE(waitUntil([&] { return clients == 0; }, std::chrono::seconds(5))) << clients;
}

}  // namespace host
