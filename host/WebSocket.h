#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace host {

// A connection to a server that both sides may speak on. Destroying it closes it, and nothing is called any
// more, also from inside one of its own callbacks.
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

    // The address begins with ws:// or wss://. A burst of messages is spread over frames of so many each.
    WebSocket(const std::string& address, Events events, int messagesPerFrame = 500);
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    // One message each. What is handed over before the connection opens follows what the opened callback
    // sends.
    void sendText(std::string text);
    void sendBinary(std::string bytes);

private:
    struct Connection;
    std::shared_ptr<Connection> connection_;
};

}  // namespace host
