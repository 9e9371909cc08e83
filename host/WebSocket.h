#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace host {

// A connection on which both the client and the server can send messages. Destroying it closes it, and none
// of its callbacks is called after that. It may be destroyed from inside a callback.
class WebSocket {
public:
    // Called on the main thread, in the order in which things happened. After closed or failed nothing
    // follows.
    struct Events {
        std::function<void()> opened;
        std::function<void(std::string_view message)> received;
        std::function<void()> closed;  // by the server
        std::function<void(const std::string& reason)> failed;
    };

    // The address begins with ws:// or wss://. A burst of messages is spread over several frames, with at
    // most messagesPerFrame in each.
    WebSocket(const std::string& address, Events events, int messagesPerFrame = 500);
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    // Each call sends one message. What is sent before the connection opens waits, and follows what the
    // opened callback sends.
    void sendText(std::string text);
    void sendBinary(std::string bytes);

private:
    struct Connection;
    std::shared_ptr<Connection> connection_;
};

}  // namespace host
