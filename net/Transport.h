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

// The connection to the game server. To send something, fill in a message:
//     pb::SceCityUpgrade request;
//     request.set_id(Castle);
//     Transport->Send(request);
// To hear messages, hold a subscription. It outlives the connection and works with the next one too:
//     hold(Transport->on([this](const pb::SseCityUpdate& update) { … }));
//     hold(Transport->on<pb::SseCityUpdate>([this] { … }));
class GameConnection {
public:
    using AnyMessage = google::protobuf::Message;

    explicit GameConnection(SocketMaker makeSocket);
    ~GameConnection();

    // False when there is no connection. The message is dropped then.
    bool Send(const AnyMessage& message);
    // The same, with a function that gets the answer before any other handler does, or null when the
    // connection ends first. It is called only while the subscription is held. The subscription is empty when
    // the message was dropped.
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
    // Ends the connection. That is told by `ended`, but not by `lost`.
    void Dispose();

    // Hands a message from the mailbox's files to its handlers, as if it had just arrived. Other messages are
    // refused: a file must not speak for the server.
    void unserialize(std::uint16_t type, std::string_view response);

    // Every message that has left, and every one that has arrived, before its handlers are called.
    engine::Signal<MessageId> sent;
    engine::Signal<MessageId, const AnyMessage&> received;
    // The connection is open. The server hasn't answered anything yet.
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
        bool unreadable = false;  // the last one was; if the next is too, a new connection won't help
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
