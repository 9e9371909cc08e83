/*
 * Carries messages between the game and its server over one socket at a time. A message that
 * leaves gets its id in front; a frame that arrives goes through receive, read and dispatch, which
 * parses it and passes it to the open requests, then to `received`, then to the handlers. Frames
 * for which there is no time wait in a queue that catchUp empties in order, and a loss of the
 * connection waits behind them. Handlers last as long as the object, while the reader and the
 * queue start afresh with each connection.
 */
#include "net/Transport.h"

#include "base/Timers.h"
#include "host/Clock.h"
#include "host/Protect.h"
#include "protocol/MessageIds.h"
#include "protocol/Messages.h"

namespace korvalt {
namespace {

constexpr double gameFrame = 1000.0 / 60, mostPerFrame = 2;  // milliseconds

}  // namespace

GameConnection::GameConnection(SocketMaker makeSocket) : makeSocket_(std::move(makeSocket)) {}

GameConnection::~GameConnection() = default;

void GameConnection::Connect(const std::string& host, const std::string& port, std::string authentication) {
    Dispose();
    const bool bare = host.find(':') != host.npos && !host.starts_with('[');  // an IPv6 address
    const std::string place = (bare ? "[" + host + "]" : host) + ":" + port;
    host::log("Transport.Connect, begin " + place);
    const auto begin = [this, authentication] {
        socket_->sendText(authentication);
        opened.emit();
    };
    socket_ = makeSocket_("ws://" + place, {.opened = begin,
                                            .received = [this](std::string_view frame) { receive(frame); },
                                            .closed = [this] { lose("socketClose"); },
                                            .failed = [this](const std::string&) { lose("socketError"); }});
}

void GameConnection::Dispose() {
    const bool wasConnected = socket_ != nullptr;
    socket_.reset();
    reader_ = {};
    delayed_.clear();
    delayedLoss_ = nullptr;
    // A second call emits nothing. Everything is cleared before `ended` is told, so its handlers
    // already find the connection gone.
    if (!wasConnected) return;
    open_.end();
    ended.emit();
}

bool GameConnection::Send(const AnyMessage& message) {
    const std::uint16_t id = korvalt::idOf(message);
    if (id == 0 || !message.IsInitialized()) {
        host::fault(
            "can't send ", message.GetTypeName(), ": ",
            id == 0 ? "it never travels on its own" : "missing " + message.InitializationErrorString());
        return false;
    }
    if (!socket_) {
        host::log("send failed!socket closed");
        return false;
    }
    // The id goes high byte first: 1025 becomes the bytes 4 and 1. No length follows, unlike in
    // the frames that the server sends.
    std::string frame{static_cast<char>(id >> 8), static_cast<char>(id)};
    message.AppendToString(&frame);
    socket_->sendBinary(std::move(frame));
    sent.emit(MessageId{id});
    return true;
}

engine::Subscription GameConnection::ask(const AnyMessage& request, OpenRequests::Answered answered) {
    // Sending comes first, so that a dropped message leaves no entry behind that waits for an
    // answer.
    return Send(request) ? open_.add(request, std::move(answered)) : engine::Subscription();
}

void GameConnection::receive(std::string_view frame) {
    // While older frames wait, a new one has to queue behind them even if there is time again, or
    // it would overtake them.
    if (delayed_.empty() && read(frame)) return;
    delayed_.emplace_back(frame);
    if (!catchingUp_) catchingUp_ = addEnterFrame([this] { catchUp(); });
}

void GameConnection::catchUp() {
    while (!delayed_.empty()) {
        // The frame leaves the queue before it is read, because a handler may call Dispose, which
        // clears the queue. If the time is used up, it goes back to the front and keeps its place.
        std::string frame = std::move(delayed_.front());
        delayed_.pop_front();
        if (read(frame)) continue;
        delayed_.push_front(std::move(frame));
        return;
    }
    catchingUp_.reset();
    if (delayedLoss_) lose(delayedLoss_);
}

void GameConnection::lose(const char* reason) {
    // Messages that came before the loss are handled first: one of them may be the reason for it.
    if (!delayed_.empty()) {
        delayedLoss_ = reason;
        return;
    }
    // The other order would throw away the connection that a handler of `lost` has just begun.
    Dispose();
    lost.emit(reason);
}

// False when the time for this frame of the game is used up.
bool GameConnection::read(std::string_view frame) {
    // With frameBegan_ at 100, messages are taken until just before 102, refused from then on, and
    // taken again from about 116.7. The clock is read only before a message, so a slow handler can
    // run past the limit.
    const double now = host::getTimer();
    if (now - frameBegan_ >= gameFrame)
        frameBegan_ = now;
    else if (now - frameBegan_ >= mostPerFrame)
        return false;
    if (const auto message = reader_.read(frame)) dispatch(message->id, message->payload);
    return true;
}

engine::Subscription GameConnection::subscribe(const AnyMessage& kind,
                                               std::function<void(const AnyMessage&)> handler) {
    return kindOf(korvalt::idOf(kind))
        ->handlers.subscribe([handler = std::move(handler)](const AnyMessage& message) {
            host::protect([&] { handler(message); }, "A handler of ", message.GetDescriptor()->full_name());
        });
}

// Null for an id that stands for no message.
GameConnection::Kind* GameConnection::kindOf(std::uint16_t id) {
    if (const auto found = kinds_.find(id); found != kinds_.end()) return &found->second;
    auto message = makeMessage(id);
    // dispatch keeps such a pointer while handlers run, and these may subscribe to new kinds. It
    // stays valid, since an unordered_map doesn't move its elements when it grows and no kind is
    // erased.
    return message ? &kinds_.emplace(id, Kind{std::move(message), {}}).first->second : nullptr;
}

void GameConnection::unserialize(std::uint16_t type, std::string_view response) {
    if (type != ID_SseMail && type != ID_SseMailUpdate) return;
    // An object of its own, since this may happen while the mailbox takes a new message.
    const auto message = makeMessage(type);
    if (message->ParseFromArray(response.data(), static_cast<int>(response.size())))
        kindOf(type)->handlers.emitInOrder(*message);
}

void GameConnection::dispatch(std::uint16_t id, std::string_view payload) {
    host::log("receive header : ", "type : ", id, ", length", payload.size());
    Kind* kind = kindOf(id);
    if (!kind) return;
    AnyMessage& message = *kind->message;
    if (!message.ParsePartialFromArray(payload.data(), static_cast<int>(payload.size())) ||
        !message.IsInitialized()) {
        host::warn("can't read a ", message.GetTypeName(), " from the server");
        // The first unreadable message of a kind ends the connection, the next in a row is only
        // skipped. Otherwise a server that sends it after every login would cause one reconnection
        // after another.
        if (std::exchange(kind->unreadable, true)) return;
        // Without this message the player would see wrong numbers. The next connection sends everything
        // again.
        Dispose();
        return lost.emit("socketError");
    }
    kind->unreadable = false;
    const bool asked = open_.hear(MessageId{id}, message);
    received.emit(MessageId{id}, message);
    if (!asked && kind->handlers.empty()) host::log("waring::cant handle type with " + std::to_string(id));
    kind->handlers.emitInOrder(message);
}

}  // namespace korvalt
