#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/Module.h"
#include "engine/Signal.h"
#include "net/FrameReader.h"
#include "net/OpenRequests.h"
#include "net/Socket.h"
#include "protocol/MessageId.h"

namespace google::protobuf {
class Message;
}

namespace korvalt {

// The one connection to the game server. Whoever has something to ask, fills a message and sends it:
//     pb::SceCityUpgrade request;
//     request.set_id(Castle);
//     Transport->Send(request);
// Whoever wants to hear, holds a subscription, which outlives this connection and works with the next one
// too:
//     hold(Transport->on([this](const pb::SseCityUpdate& update) { … }));
//     hold(Transport->on<pb::SseCityUpdate>([this] { … }));
class GameConnection {
public:
    using AnyMessage = google::protobuf::Message;

    explicit GameConnection(SocketMaker makeSocket);
    ~GameConnection();

    // Without a connection the message is dropped: false.
    bool Send(const AnyMessage& message);
    // The same, and whoever holds the subscription hears the answer before everybody else, or nothing when
    // the connection ends first. Empty when the message was dropped.
    [[nodiscard]] engine::Subscription ask(const AnyMessage& request, OpenRequests::Answered answered);

    // Handlers of one message are called in the order in which they subscribed; one that fails keeps no other
    // from being called. The message is refilled by the next of its kind, so copy what you keep.
    template <class Handler>
    engine::Subscription on(Handler handler) {
        return hear(std::function(std::move(handler)));
    }
    template <class Message, class Handler>
    engine::Subscription on(Handler handler) {
        if constexpr (std::is_invocable_v<Handler&, const Message&>)
            return hear<Message>(std::move(handler));
        else
            return hear<Message>([handler = std::move(handler)](const Message&) mutable { handler(); });
    }

    // Begins a new connection in place of the current one. The text is the first thing that the server hears,
    // also when something is sent before the connection is open.
    void Connect(const std::string& host, const std::string& port, std::string authentication);
    // Ends the connection; nobody is told.
    void Dispose();

    // Hands a message from the mailbox's files to its handlers, as if it had just arrived. Other messages are
    // refused: a file must not speak for the server.
    void unserialize(std::uint16_t type, std::string_view response);

    // Every message that has left, and every one that has arrived, before its handlers are called.
    engine::Signal<MessageId> sent;
    engine::Signal<MessageId, const AnyMessage&> received;
    // The server is there, and will answer in its time.
    engine::Signal<> opened;
    // There is no connection any more, whoever has ended it: what was asked on it gets no answer.
    engine::Signal<> ended;
    // The connection broke, by the server or on the way: "socketClose" or "socketError", also when a message
    // can't be read.
    engine::Signal<const char*> lost;

private:
    using Handlers = engine::Signal<const AnyMessage&>;
    struct Kind {
        std::unique_ptr<AnyMessage> message;  // refilled each time
        Handlers handlers;
        bool unreadable = false;  // the last one; when the next is too, another connection doesn't help
    };

    template <class Message>
    engine::Subscription hear(std::function<void(const Message&)> handler) {
        return subscribe(Message::default_instance(),
                         [handler = std::move(handler)](const AnyMessage& message) {
                             handler(static_cast<const Message&>(message));
                         });
    }
    engine::Subscription subscribe(const AnyMessage& kind, std::function<void(const AnyMessage&)> handler);
    Kind* kindOf(std::uint16_t id);
    void receive(std::string_view frame);
    bool read(std::string_view frame);
    void dispatch(std::uint16_t id, std::string_view payload);
    void catchUp();
    void lose(const char* reason);

    SocketMaker makeSocket_;
    OpenRequests open_;
    std::unique_ptr<Socket> socket_;
    FrameReader reader_;
    std::unordered_map<std::uint16_t, Kind> kinds_;

    // A burst of messages is spread over several frames, so that the game goes on meanwhile.
    std::deque<std::string> delayed_;
    const char* delayedLoss_ = nullptr;
    engine::Subscription catchingUp_;
    double frameBegan_ = 0;  // milliseconds
};

inline constinit Module<GameConnection> Transport;

}  // namespace korvalt
