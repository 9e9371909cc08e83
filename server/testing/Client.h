/*
 * Lets tests talk to a server as a client would. logIn asks by HTTP for an id and a secret,
 * connect opens a WebSocket that sends them as its first text, and from then on send and next
 * exchange binary messages. Frames come in through a callback, which joins them to whole messages
 * and stores these until next takes them.
 */
#pragma once

#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "host/Http.h"
#include "host/WebSocket.h"
#include "host/testing/Wait.h"
#include "protocol/Messages.h"
#include "protocol/session.pb.h"

namespace korvalt::server {

// The least that a client can be: asks by HTTP, and notes what it hears from the game.
class Client {
public:
    explicit Client(std::string address) : address_(std::move(address)) {}

    std::string fetch(const std::string& path, const host::Query& query = {}) const {
        std::optional<std::string> answer;
        // The callback writes to the local answer, so the request is held here until the wait is
        // over.
        const auto request =
            host::httpGet(address_ + path, query, [&](const std::string& text) { answer = text; });
        host::waitUntil([&] { return answer.has_value(); });
        // If no answer came in time, the text is empty.
        return answer.value_or("");
    }
    nlohmann::json ask(const std::string& path, const host::Query& query) const {
        // With false as the last argument, text that isn't JSON gives a discarded value instead of
        // an exception.
        return nlohmann::json::parse(fetch(path, query), nullptr, false);
    }

    // A new guest, or the earlier one of that name: finds out how to authenticate.
    void logIn(const std::string& name) {
        // Must come first, since login.game needs the openid that is found here.
        openid = ask("index.game", {{"mac", name}})["openid"];
        const auto role = ask("login.game", {{"openid", openid}, {"region", "1"}, {"roleName", name}});
        authentication = "a," + std::string(role["id"]) + "," + std::string(role["secret"]) + ",1.0.0.0";
    }
    void enter(const std::string& name) {
        logIn(name);
        connect();
    }
    // The same, and then receives the whole state.
    void enterGame(const std::string& name) {
        enter(name);
        send(pb::SceInit());
        // This also takes the state out of the stored messages, so a later call for the same kind
        // waits for a new one.
        next<pb::SseInit>();
    }
    void connect() {
        frames.clear();
        heard.clear();
        ended = false;
        // Cutting off four letters turns http into ws and https into wss. The callbacks hold this,
        // so the client must stay where it is while the socket lives.
        socket_ = std::make_unique<host::WebSocket>(
            "ws" + address_.substr(4),
            host::WebSocket::Events{.opened = [this] { socket_->sendText(authentication); },
                                    .received = [this](std::string_view frame) { receive(frame); },
                                    .closed = [this] { ended = true; },
                                    .failed = [this](const std::string&) { ended = true; }});
    }

    void send(const google::protobuf::Message& message) {
        const std::uint16_t id = idOf(message);
        // The id goes first, high byte before low: 258 is sent as 1 and 2. No length follows it,
        // unlike in the messages that come in.
        socket_->sendBinary(std::string{static_cast<char>(id >> 8), static_cast<char>(id)} +
                            message.SerializeAsString());
    }
    // The next message of a kind that comes, or that has come and wasn't waited for yet.
    template <class Message>
    Message next() {
        Message message;
        const auto arrived = [&] {
            for (auto& [id, payload] : messages_) {
                if (id != korvalt::idOf<Message>()) continue;
                // Marks the message as taken, so that another call finds the one after it.
                // Messages of other kinds stay for later calls.
                id = 0;
                return message.ParseFromString(payload);
            }
            return false;
        };
        // The test is marked as failed but goes on.
        if (!host::waitUntil(arrived)) ADD_FAILURE() << message.GetTypeName() << " never came";
        return message;
    }

    std::string openid, authentication;
    std::vector<std::string> frames;
    std::vector<std::string> heard;  // the names of the messages
    bool ended = false;

private:
    static int number(std::string_view bytes) {
        // A char may be signed, so without the casts a byte from 128 up would count as negative.
        return static_cast<unsigned char>(bytes[0]) << 8 | static_cast<unsigned char>(bytes[1]);
    }
    void receive(std::string_view frame) {
        frames.emplace_back(frame);
        gathered_ += frame;
        // A message begins with two bytes of id and two of length, and the length leaves out these
        // four: if its bytes are 1 and 2, it is 258, and 262 bytes are awaited, in however many
        // frames.
        const std::size_t length = 4 + number(std::string_view(gathered_).substr(2));
        if (gathered_.size() < length) return;
        const auto id = static_cast<std::uint16_t>(number(gathered_));
        const auto message = makeMessage(id);
        // An unknown id is noted as a question mark, but its payload is stored all the same.
        heard.push_back(message ? message->GetDescriptor()->name() : "?");
        messages_.emplace_back(id, gathered_.substr(4));
        gathered_.clear();
    }

    const std::string address_;
    std::unique_ptr<host::WebSocket> socket_;
    std::string gathered_;
    std::vector<std::pair<std::uint16_t, std::string>> messages_;
};

}  // namespace korvalt::server
