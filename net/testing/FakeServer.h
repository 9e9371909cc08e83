#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/Socket.h"
#include "protocol/Messages.h"

namespace korvalt {

// The other end of the connection, scripted by a test. It notes what it hears: texts as they are, messages by
// their names.
class FakeServer {
public:
    std::vector<std::string> addresses, heard;

    SocketMaker sockets() {
        return [this](const std::string& address, SocketEvents events) {
            addresses.push_back(address);
            events_ = std::make_shared<SocketEvents>(std::move(events));
            return std::make_unique<End>(*this);
        };
    }

    bool connected() const { return events_ != nullptr; }
    void open() { copy()->opened(); }
    void lose() { copy()->lost("socketClose"); }
    void sendFrame(const std::string& frame) { copy()->received(frame); }
    void send(const google::protobuf::Message& message) {
        sendFrame(frameOf(idOf(message), message.SerializePartialAsString()));
    }

    static std::string frameOf(int id, const std::string& payload) {
        return bytes(id) + bytes(static_cast<int>(payload.size())) + payload;
    }

private:
    struct End : Socket {
        explicit End(FakeServer& s) : server(s), events(s.events_) {}
        ~End() override {
            if (server.events_ == events) server.events_ = nullptr;
        }
        void sendText(std::string_view text) override { server.heard.emplace_back(text); }
        void sendBinary(std::string_view frame) override {
            const auto id = static_cast<unsigned char>(frame[0]) << 8 | static_cast<unsigned char>(frame[1]);
            server.heard.push_back(makeMessage(static_cast<std::uint16_t>(id))->GetDescriptor()->name());
        }
        FakeServer& server;
        std::shared_ptr<SocketEvents> events;
    };

    // Lives on while the client lets go of the socket that calls it.
    std::shared_ptr<SocketEvents> copy() const { return events_; }
    static std::string bytes(int number) {
        return {static_cast<char>(number >> 8), static_cast<char>(number)};
    }

    std::shared_ptr<SocketEvents> events_;
};

}  // namespace korvalt
