#pragma once

#include <functional>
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
    std::string said;  // the fields of the last message, as "type: Prop position: M"
    std::function<void(const google::protobuf::Message&)> asked;  // for tests that answer at once

    SocketMaker sockets() {
        return [this](const std::string& address, SocketEvents events) {
            addresses.push_back(address);
            return std::make_unique<End>(*this, std::move(events));
        };
    }

    bool connected() const { return end_ != nullptr; }
    // Hears what the client says first, then what it has sent too early.
    void open() {
        end_->events.opened();
        end_->isOpen = true;
        heard.insert(heard.end(), end_->early.begin(), end_->early.end());
    }
    void close() { call(&SocketEvents::closed); }
    void fail() { call(&SocketEvents::failed, "no route"); }

    void send(const google::protobuf::Message& message) {
        sendFrame(frameOf(idOf(message), message.SerializePartialAsString()));
    }
    void sendFrame(const std::string& frame) { call(&SocketEvents::received, frame); }
    static std::string frameOf(int id, const std::string& payload) {
        return bytes(id) + bytes(static_cast<int>(payload.size())) + payload;
    }

private:
    struct End : Socket {
        End(FakeServer& s, SocketEvents e) : server(s), events(std::move(e)) { server.end_ = this; }
        ~End() override {
            if (server.end_ == this) server.end_ = nullptr;
        }
        void sendText(std::string text) override { server.heard.push_back(text); }
        void sendBinary(std::string frame) override {
            const auto id = static_cast<unsigned char>(frame[0]) << 8 | static_cast<unsigned char>(frame[1]);
            const auto message = makeMessage(id);
            (isOpen ? server.heard : early).push_back(message->GetDescriptor()->name());
            message->ParseFromString(frame.substr(2));
            server.said = message->ShortDebugString();
            if (server.asked) server.asked(*message);
        }
        FakeServer& server;
        SocketEvents events;
        bool isOpen = false;
        std::vector<std::string> early;
    };

    // A copy, since the client may let go of its end meanwhile.
    template <class Callback, class... Args>
    void call(Callback SocketEvents::*callback, const Args&... args) {
        const Callback copy = end_->events.*callback;
        copy(args...);
    }
    static std::string bytes(int number) {
        return {static_cast<char>(number >> 8), static_cast<char>(number)};
    }

    End* end_ = nullptr;
};

}  // namespace korvalt
