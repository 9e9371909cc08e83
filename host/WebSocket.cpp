/*
 * Runs WebSocket connections on one network thread and hands what they bring to the main thread. A
 * WebSocket owns a Connection, whose LinkOver resolves, connects, encrypts if asked to, greets and
 * then reads in a loop. Each result goes as a Happening through arrive() into a list under a lock,
 * and deliver() calls the events from there. Messages go the other way by asio::post, which keeps
 * their order. The link is touched only on the network thread, the events only on the main thread,
 * so the mutex guards just arrived and posted.
 */
#include "host/WebSocket.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>
#include <type_traits>
#include <utility>
#include <vector>

#include "host/MainThread.h"
#include "host/Protect.h"

namespace host {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using boost::system::error_code;

constexpr auto patience = std::chrono::seconds(10);        // for connecting, greeting and closing, each
constexpr auto longestSilence = std::chrono::seconds(60);  // the server gets a ping halfway
// In bytes, 1048576. A longer message from the server makes the read fail, which ends the
// connection with Failed.
constexpr std::size_t largestMessage = 1 << 20;

// The thread that all sockets run on.
class Network {
public:
    static asio::io_context& context() {
        // Never destroyed, since sockets may be closed while the process ends.
        static auto& network = *new Network;
        return network.context_;
    }

private:
    Network() {
        // Before the thread starts, so that OpenSSL cleans up after it has ended.
        OPENSSL_init_ssl(0, nullptr);
        // atexit takes a plain function, which can't capture this, so the pointer has to be
        // static.
        static Network* self = this;
        thread_ = std::thread([this] { context_.run(); });
        std::atexit([] {
            // stop() makes run() return although work_ is still there; without it join() would
            // wait forever.
            self->context_.stop();
            self->thread_.join();
        });
    }

    asio::io_context context_{1};
    // Keeps run() from returning while there is nothing to do. Otherwise the thread could end
    // before the first connection, and nothing posted later would run.
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(context_);
    std::thread thread_;
};

struct Address {
    bool secure;
    std::string host, port, path;

    // An IPv6 host gets its brackets back, since its own colons would hide where the port begins:
    // "::1" and "8080" give "[::1]:8080".
    std::string authority() const {
        return (host.find(':') == host.npos ? host : "[" + host + "]") + ":" + port;
    }
};

// ws://HOST:PORT/PATH, of which port and path may be missing; an IPv6 host stands in brackets.
std::optional<Address> parse(std::string_view address) {
    const bool secure = address.starts_with("wss://");
    if (!secure && !address.starts_with("ws://")) return std::nullopt;
    address.remove_prefix(secure ? 6 : 5);
    const std::size_t slash = std::min(address.find('/'), address.size());
    const std::string_view place = address.substr(0, slash);
    // In "[::1]:8080" the search starts at the "]" at 4 and finds the colon at 5, not one inside
    // the brackets. Without a port it finds nothing, and the whole place is the host.
    const std::size_t colon = place.find(':', place.starts_with('[') ? place.find(']') : 0);
    std::string_view host = place.substr(0, colon);
    if (host.starts_with('[')) host = host.substr(1, host.size() - 2);
    if (host.empty()) return std::nullopt;
    return Address{secure, std::string(host),
                   colon != place.npos ? std::string(place.substr(colon + 1))
                   : secure            ? "443"
                                       : "80",
                   slash < address.size() ? std::string(address.substr(slash)) : "/"};
}

// What the network thread tells the main thread.
struct Happening {
    // The text is the content for Received and the reason for Failed, and empty otherwise. Closed
    // or Failed is the last thing that a link tells.
    enum Kind { Opened, Received, Closed, Failed } kind;
    std::string text;
};

struct Message {
    bool binary;
    std::string content;
};

// One connection on the network thread. Lives until its last operation is over.
class Link {
public:
    virtual ~Link() = default;
    virtual void send(Message message) = 0;
    virtual void close() = 0;
};

// Layer is the plain TCP stream or TLS over it. The steps are open(), secure(), greet() and then
// read() again and again, each started by the handler of the one before. They need no lock,
// because they all run on the network thread.
template <class Layer>
class LinkOver : public Link, public std::enable_shared_from_this<LinkOver<Layer>> {
public:
    template <class... Arguments>
    LinkOver(Address address, std::function<void(Happening)> tell, Arguments&... arguments)
        : address_(std::move(address)), tell_(std::move(tell)), socket_(Network::context(), arguments...) {}

    // Not part of the constructor, because then() calls shared_from_this(), which works only once
    // a shared_ptr owns the object.
    void open() {
        resolver_.async_resolve(
            address_.host, address_.port, then([this](const tcp::resolver::results_type& places) {
                // The limit starts here, so the time for looking up the host isn't counted in it.
                lowest().expires_after(patience);
                lowest().async_connect(places, then([this](const tcp::endpoint&) { secure(); }));
            }));
    }

    void send(Message message) override {
        unsent_.push_back(std::move(message));
        // The socket allows one write at a time. The front of unsent_ is the message being
        // written, so a size of 1 means that none was under way; otherwise the handler in write()
        // goes on with this one.
        if (unsent_.size() == 1) write();
    }

    void close() override {
        // From here on handlers that still arrive return at once, and nothing more is told.
        tell_ = nullptr;
        // Before the greeting there is no WebSocket to say goodbye on, so the pending step is just
        // cut off. Afterwards the closing frames are exchanged, and self keeps the link alive
        // until that is over.
        if (!opened_) {
            resolver_.cancel();
            lowest().close();
        } else {
            socket_.async_close(beast::websocket::close_code::normal,
                                [self = this->shared_from_this()](error_code) {});
        }
    }

private:
    // Goes on with the next step, or says why it can't.
    template <class Next>
    auto then(Next next) {
        // The steps capture a bare this; self, held by the waiting operation, is what keeps it
        // valid.
        return [self = this->shared_from_this(), next](error_code error, auto&&... results) {
            if (!self->tell_) return;  // closed while this step was on its way
            if (!error) {
                // The parameters of a step must fit the results of its operation. Where they
                // don't, this leaves the call out and the chain stops without an error.
                if constexpr (std::is_invocable_v<Next, decltype(results)...>) next(results...);
            } else if (error == beast::websocket::error::closed) {
                self->tell({Happening::Closed, ""});
            } else {
                self->tell({Happening::Failed, error.message()});
            }
        };
    }

    void tell(Happening happening) {
        const bool last = happening.kind == Happening::Closed || happening.kind == Happening::Failed;
        if (tell_) tell_(std::move(happening));
        // Nothing may follow the last happening. This also breaks a circle: tell_ owns the
        // Connection, which owns this link.
        if (last) tell_ = nullptr;
    }

    auto& lowest() { return beast::get_lowest_layer(socket_); }

    void secure() {
        error_code ignored;  // a closed socket makes the next step fail
        // Sends small messages at once instead of collecting them for a fuller packet.
        lowest().socket().set_option(tcp::no_delay(true), ignored);
        // Connecting used up a part of the earlier limit, so the TLS handshake gets a new one.
        lowest().expires_after(patience);
        if constexpr (std::is_same_v<Layer, beast::tcp_stream>) {
            greet();
        } else {
            // Names the host in the handshake, so that a server with several names at one address
            // can choose the right certificate.
            SSL_set_tlsext_host_name(socket_.next_layer().native_handle(), address_.host.c_str());
            socket_.next_layer().set_verify_mode(asio::ssl::verify_peer);
            // verify_peer alone checks only who signed the certificate; this also demands that it
            // was issued for this host.
            socket_.next_layer().set_verify_callback(asio::ssl::host_name_verification(address_.host));
            socket_.next_layer().async_handshake(asio::ssl::stream_base::client, then([this] { greet(); }));
        }
    }

    void greet() {
        lowest().expires_never();  // the socket has time limits of its own
        using Limits = beast::websocket::stream_base::timeout;
        // With pings on, a silent server that is still there answers in time, so only a dead
        // connection reaches the limit and ends in Failed.
        socket_.set_option(Limits{patience, longestSilence, true});
        socket_.read_message_max(largestMessage);
        socket_.auto_fragment(false);
        socket_.async_handshake(address_.authority(), address_.path, then([this] {
                                    // Set before the news goes out, since close() chooses by it
                                    // how to end the connection.
                                    opened_ = true;
                                    tell({Happening::Opened, ""});
                                    read();
                                }));
    }

    void read() {
        socket_.async_read(buffer_, then([this](std::size_t) {
                               // Text messages are ignored.
                               if (socket_.got_binary())
                                   tell({Happening::Received, beast::buffers_to_string(buffer_.data())});
                               // async_read appends, so without this the next message would begin
                               // with the current one.
                               buffer_.clear();
                               read();
                           }));
    }

    void write() {
        // Sets the kind of the message about to be written, so it has to be set anew for each.
        socket_.binary(unsent_.front().binary);
        // The buffer only points at the content. The message therefore stays in unsent_ until it
        // is written, and adding others to a deque doesn't move it.
        socket_.async_write(asio::buffer(unsent_.front().content), then([this](std::size_t) {
                                unsent_.pop_front();
                                if (!unsent_.empty()) write();
                            }));
    }

    const Address address_;
    std::function<void(Happening)> tell_;
    tcp::resolver resolver_{Network::context()};
    beast::websocket::stream<Layer> socket_;
    beast::flat_buffer buffer_;
    std::deque<Message> unsent_;
    bool opened_ = false;
};

}  // namespace

// The main thread's end of the connection. It takes over messages in whole batches, so that not each of them
// needs a lock.
struct WebSocket::Connection : std::enable_shared_from_this<Connection> {
    Events events;
    // How many happenings one run of deliver() handles at most. It must be at least 1: with 0
    // deliver() would post itself over and over and handle nothing.
    int messagesPerFrame;
    bool open = false, ended = false, delivering = false;
    // Messages sent before the connection was open; handle() sends them on once it is.
    std::vector<Message> early;
    std::vector<Happening> batch;
    // The index in batch of the next happening to handle, kept when deliver() breaks off in the
    // middle.
    std::size_t next = 0;

    std::shared_ptr<Link> link;  // only the network thread touches it

    std::mutex mutex;
    std::vector<Happening> arrived;
    // True while a deliver() is on its way or still at work, so that a burst of messages posts
    // only one.
    bool posted = false;

    void connect(const Address& address) {
        const auto tell = [self = shared_from_this()](Happening happening) {
            self->arrive(std::move(happening));
        };
        if (address.secure) {
            // May end with this block, since OpenSSL counts references to it and the stream's SSL
            // object holds one.
            asio::ssl::context context(asio::ssl::context::tls_client);
            context.set_default_verify_paths();
            start<beast::ssl_stream<beast::tcp_stream>>(address, tell, context);
        } else {
            start<beast::tcp_stream>(address, tell);
        }
    }

    template <class Layer>
    void start(auto&&... arguments) {
        const auto made = std::make_shared<LinkOver<Layer>>(arguments...);
        made->open();
        link = made;
    }

    void arrive(Happening happening) {
        std::lock_guard lock(mutex);
        arrived.push_back(std::move(happening));
        if (!std::exchange(posted, true)) post([self = shared_from_this()] { self->deliver(); });
    }

    void deliver() {
        delivering = true;
        // With 5 happenings and a limit of 2, three runs handle 2, 2 and 1. The last then finds
        // nothing more, and takeBatch() clears posted.
        for (int count = 0; !ended && (next < batch.size() || takeBatch()); ++count) {
            if (count == messagesPerFrame) {
                post([self = shared_from_this()] { self->deliver(); });
                break;
            }
            // next moves on before the event is called, so one that throws is logged and not
            // repeated.
            protect([&] { handle(batch[next++]); }, "Handling what a socket brought");
        }
        delivering = false;
        if (ended) events = {};
    }

    bool takeBatch() {
        batch.clear();
        next = 0;
        std::lock_guard lock(mutex);
        batch.swap(arrived);
        // Cleared under the same lock in which arrive() adds and looks. Otherwise a happening
        // could slip in between and wait with no deliver() to fetch it.
        return posted = !batch.empty();
    }

    void handle(const Happening& happening) {
        switch (happening.kind) {
            case Happening::Opened:
                // Set first, so that send() no longer puts messages aside. What opened() sends
                // therefore goes out ahead of those in early.
                open = true;
                if (events.opened) events.opened();
                for (Message& message : std::exchange(early, {})) send(std::move(message));
                break;
            case Happening::Received:
                if (events.received) events.received(happening.text);
                break;
            case Happening::Closed:
                if (events.closed) events.closed();
                break;
            case Happening::Failed:
                if (events.failed) events.failed(happening.text);
                break;
        }
    }

    void send(Message message) {
        if (!open) {
            early.push_back(std::move(message));
            return;
        }
        asio::post(Network::context(), [self = shared_from_this(), message = std::move(message)]() mutable {
            // The link is gone once the WebSocket is destroyed; what is posted after that is
            // dropped.
            if (self->link) self->link->send(std::move(message));
        });
    }
};

WebSocket::WebSocket(const std::string& address, Events events, int messagesPerFrame)
    : connection_(std::make_shared<Connection>()) {
    connection_->events = std::move(events);
    connection_->messagesPerFrame = messagesPerFrame;
    if (const auto parsed = parse(address)) {
        asio::post(Network::context(), [connection = connection_, parsed] { connection->connect(*parsed); });
    } else {
        // Takes the same way as a failure of the network, so the caller learns of both through the
        // failed event.
        connection_->arrive({Happening::Failed, "no address of a socket: " + address});
    }
}

// May run inside one of the events. ended then stops the loop in deliver() before the next
// happening.
WebSocket::~WebSocket() {
    connection_->ended = true;
    // Clearing the events during a call would destroy the function that is running, so deliver()
    // does it afterwards.
    if (!connection_->delivering) connection_->events = {};
    // Posted after connect() and run by the same thread, so the link is already made when this
    // looks for it.
    asio::post(Network::context(), [connection = connection_] {
        if (const auto link = std::exchange(connection->link, nullptr)) link->close();
    });
}

void WebSocket::sendText(std::string text) { connection_->send({false, std::move(text)}); }

void WebSocket::sendBinary(std::string bytes) { connection_->send({true, std::move(bytes)}); }

}  // namespace host
