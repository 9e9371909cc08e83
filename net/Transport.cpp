#include "net/Transport.h"

#include "host/Log.h"
#include "protocol/Messages.h"

namespace korvalt {

GameConnection::GameConnection(SocketMaker makeSocket) : makeSocket_(std::move(makeSocket)) {}

GameConnection::~GameConnection() = default;

void GameConnection::Connect(const std::string& host, const std::string& port, std::string authentication) {
    Dispose();
    host::log("Transport.Connect, begin " + host + ":" + port);
    socket_ = makeSocket_("ws://" + host + ":" + port,
                          {.opened = [this, text = std::move(authentication)] { authenticate(text); },
                           .received =
                               [this](const std::string& frame) {
                                   if (const auto message = reader_.read(frame))
                                       dispatch(message->id, message->payload);
                               },
                           .lost =
                               [this](const char* reason) {
                                   Dispose();
                                   lost.emit(reason);
                               }});
}

void GameConnection::Dispose() {
    socket_.reset();
    reader_ = {};
    unsent_.clear();
    authenticated_ = false;
}

void GameConnection::authenticate(const std::string& text) {
    socket_->sendText(text);
    authenticated_ = true;
    for (const auto& [id, frame] : std::exchange(unsent_, {})) send(id, frame);
}

void GameConnection::Send(const AnyMessage& message) {
    const std::uint16_t id = korvalt::idOf(message);
    if (id == 0 || !message.IsInitialized()) {
        host::fault(
            "can't send ", message.GetTypeName(), ": ",
            id == 0 ? "it never travels on its own" : "missing " + message.InitializationErrorString());
        return;
    }
    if (!socket_) {
        host::log("send failed!socket closed");
        return;
    }
    std::string frame{static_cast<char>(id >> 8), static_cast<char>(id)};
    message.AppendToString(&frame);
    if (authenticated_)
        send(MessageId{id}, frame);
    else
        unsent_.emplace_back(MessageId{id}, std::move(frame));
}

void GameConnection::send(MessageId id, const std::string& frame) {
    if (!socket_) return;
    socket_->sendBinary(frame);
    sent.emit(id);
}

engine::Subscription GameConnection::subscribe(MessageId id, std::function<void(const AnyMessage&)> handler) {
    return kindOf(id)->handlers.subscribe([handler = std::move(handler)](const AnyMessage& message) {
        try {
            handler(message);
        } catch (const std::exception& error) {
            host::fault("Handler Error: ", message.GetTypeName(), ": ", error.what());
        }
    });
}

// Null for an id that stands for no message.
GameConnection::Kind* GameConnection::kindOf(std::uint16_t id) {
    if (const auto found = kinds_.find(id); found != kinds_.end()) return &found->second;
    auto message = makeMessage(id);
    return message ? &kinds_.emplace(id, Kind{std::move(message), {}}).first->second : nullptr;
}

void GameConnection::dispatch(std::uint16_t id, std::string_view payload) {
    host::log("receive header : ", "type : ", id, ", length", payload.size());
    Kind* kind = kindOf(id);
    if (!kind) return;
    AnyMessage& message = *kind->message;
    if (!message.ParsePartialFromArray(payload.data(), static_cast<int>(payload.size())) ||
        !message.IsInitialized()) {
        host::warn("can't read a ", message.GetTypeName(), " from the server, it is dropped");
        return;
    }
    received.emit(MessageId{id}, message);
    if (kind->handlers.empty()) host::log("waring::cant handle type with " + std::to_string(id));
    kind->handlers.emitInOrder(message);
}

}  // namespace korvalt
