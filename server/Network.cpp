/*
 * Serves HTTP requests and WebSocket messages on one loopback port, with coroutines that run in
 * one `io_context` on one thread, so that the state they share needs no locks. `accept` starts a
 * coroutine for each open socket; it reads one HTTP request and either answers it and ends, or
 * hands the socket to a `WebSocketLine`, which reads in `serve` while `speak` writes from a queue.
 * Connections stand in `Visits` with a deadline, and `tick` closes those that are past it. Closing
 * a socket makes its coroutine fail and end, which takes it off the list. Work from other threads
 * enters through `Network::run`.
 */
#include "server/Network.h"

#include <sys/resource.h>

#include <utility>  // which the next header forgets

#include <algorithm>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <charconv>
#include <chrono>
#include <deque>
#include <future>
#include <list>
#include <optional>
#include <stdexcept>
#include <thread>

#include "host/Log.h"
#include "host/Protect.h"
#include "protocol/MessageIds.h"

namespace korvalt::server {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::use_awaitable;
using asio::ip::tcp;
using std::chrono::milliseconds;
using std::chrono::steady_clock;

constexpr std::size_t largestRequest = 1 << 16;
// Bytes that may wait in the queue of one WebSocket, 8 MiB. Beyond that the client reads too
// slowly, and its connection is closed.
constexpr std::size_t mostUnsaid = 8 << 20;
constexpr milliseconds timeToHangUp{1000};
constexpr std::chrono::seconds timeToAnswer{60}, longestSilence{60};

std::string decoded(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code;
        // Both digits must be read: for "%4g" the parser stops after one, so the percent sign is
        // kept as it stands and the rest follows unchanged.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(text.data() + i + 1, text.data() + i + 3, code, 16).ptr == text.data() + i + 3) {
            plain += static_cast<char>(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

HttpRequest readTarget(std::string_view target) {
    if (target.starts_with('/')) target.remove_prefix(1);
    const std::size_t mark = std::min(target.find('?'), target.size());
    HttpRequest request{decoded(target.substr(0, mark)), {}};
    // `at` stands on the "?" or "&" before a pair. In "a?x=1&y" it is 1, where the pair is "x=1",
    // then 5, where it is "y", whose value is empty for want of a "=".
    for (std::size_t at = mark; at < target.size();) {
        const std::size_t end = std::min(target.find('&', at + 1), target.size());
        const std::string_view pair = target.substr(at + 1, end - at - 1);
        const std::size_t sign = std::min(pair.find('='), pair.size());
        // Decodes only after cutting, so that an encoded "&" or "=" stays part of its name or
        // value. `emplace` keeps the first value of a repeated name.
        request.query.emplace(decoded(pair.substr(0, sign)),
                              decoded(pair.substr(std::min(sign + 1, pair.size()))));
        at = end;
    }
    return request;
}

std::string written(const HttpAnswer& answer) {
    const char* meaning = answer.status == 200   ? " OK"
                          : answer.status == 404 ? " Not Found"
                                                 : " Internal Error";
    return "HTTP/1.1 " + std::to_string(answer.status) + meaning +
           "\r\nContent-Length: " + std::to_string(answer.body.size()) + "\r\nConnection: close\r\n\r\n" +
           answer.body;
}

// One connection, for as long as it lasts.
struct Visit {
    std::function<void()> end;
    // `max()` stands for no deadline: the client is known, or it is already being cut off.
    steady_clock::time_point until;  // the server ends it then
};

// All connections, the oldest first.
class Visits {
public:
    explicit Visits(milliseconds patience) : patience_(patience) {}

    // Leaves the list when the connection is over.
    class Entry {
    public:
        Entry(Visits& visits, std::function<void()> end)
            : visits_(visits.all_),
              place_(
                  visits_.insert(visits_.end(), {std::move(end), steady_clock::now() + visits.patience_})) {}
        ~Entry() { visits_.erase(place_); }
        Entry(const Entry&) = delete;
        Entry& operator=(const Entry&) = delete;
        Visit* operator->() { return &*place_; }

    private:
        std::list<Visit>& visits_;
        const std::list<Visit>::iterator place_;
    };

    // Whether there can be another connection. Some handles must be left for files.
    bool haveRoom() const {
        // With a limit of 1024 handles, 32 are held back and there is room while fewer than 992
        // connections exist; with a limit of 20 it is half, 10. If the limit can't be read it
        // stays 0, and there is no room.
        rlimit handles{};
        getrlimit(RLIMIT_NOFILE, &handles);
        return all_.size() + std::min<rlim_t>(handles.rlim_cur / 2, 32) < handles.rlim_cur;
    }
    void endOverdue() {
        // `end` only closes the socket. The entry is erased later, when the coroutine that owns it
        // wakes up, so the list doesn't change during this loop.
        for (Visit& visit : all_)
            if (visit.until < steady_clock::now()) visit.end();
    }
    // Ends the oldest connection that keeps the server waiting. False when there is none.
    bool makeRoom() {
        const auto waiting = std::ranges::find_if(
            all_, [](const Visit& visit) { return visit.until != steady_clock::time_point::max(); });
        if (waiting == all_.end()) return false;
        // The entry stays in the list until its coroutine ends. Without a deadline it is neither
        // chosen again nor ended once more by `endOverdue`.
        waiting->until = steady_clock::time_point::max();
        waiting->end();
        return true;
    }

private:
    const milliseconds patience_;
    std::list<Visit> all_;
};

// Appends the low sixteen bits, the high byte first: 300 becomes the bytes 1 and 44.
void append(std::string& frame, std::size_t number) {
    frame += static_cast<char>(number >> 8);
    frame += static_cast<char>(number);
}

// Sends messages one after the other, each after the delay that `mischief` asks for.
class WebSocketLine final : public Line, public std::enable_shared_from_this<WebSocketLine> {
public:
    WebSocketLine(tcp::socket socket, Mischief& mischief)
        : stream_(std::move(socket)),
          news_(stream_.get_executor()),
          end_(stream_.get_executor()),
          mischief_(mischief) {
        // Two bytes more, for the id before the payload.
        stream_.read_message_max(largestRequest + 2);
        stream_.binary(true);
        // A client that is silent for a while is asked whether it is still there.
        stream_.set_option(beast::websocket::stream_base::timeout{timeToAnswer, longestSilence, true});
    }

    void send(std::uint16_t id, std::string_view payload) override {
        if (mischief_.mute) return;
        // The length is given because the text contains a zero byte, where it would end otherwise.
        if (mischief_.noise) say({"\xff\xfe\0\1?", 5});
        std::string frame;
        append(frame, id);
        append(frame, payload.size());
        // The header names the full size even if less follows in its frame. With `split` 4, a
        // payload of 10 bytes goes out as 4 behind the header, then 4 and 2 without one. With
        // `cut`, 5 bytes follow the header and then the connection ends, so the client can tell
        // that something is missing.
        const bool cut = mischief_.cut && payload.size() > 1 && id != ID_SseHeartBeat;
        const std::size_t most = cut                   ? payload.size() / 2
                                 : mischief_.split > 0 ? mischief_.split
                                                       : payload.size();
        frame += payload.substr(0, most);
        say(std::move(frame));
        if (cut) {
            mischief_.cut = false;
            return hangUp();
        }
        for (std::size_t at = most; at < payload.size(); at += most)
            say(std::string(payload.substr(at, most)));
    }
    // The empty frame makes `speak` close the connection when it gets there. The timer closes it
    // if the client doesn't read that far. A second call moves the timer, and the earlier wait
    // then ends with an error and does nothing.
    void hangUp() override {
        say("");
        end_.expires_after(milliseconds(mischief_.delay) + timeToHangUp);
        end_.async_wait([self = shared_from_this()](boost::system::error_code stopped) {
            if (!stopped) self->close();
        });
    }

    asio::awaitable<void> serve(beast::http::request<beast::http::empty_body> request,
                                const std::function<std::unique_ptr<Caller>(Line&)>& called, Visits& visits) {
        // Declared before `caller`, so that the line outlives the object that was given a
        // reference to it.
        const auto self = shared_from_this();
        Visits::Entry visit(visits, [this] { close(); });
        co_await stream_.async_accept(request, use_awaitable);
        const std::unique_ptr<Caller> caller = called(*this);
        // Reading and writing need a coroutine each, or a client that sends nothing would hold up
        // the messages to it. What `called` has already sent waits in the queue until this one
        // starts.
        asio::co_spawn(
            stream_.get_executor(), [self] { return self->speak(); }, asio::detached);
        beast::flat_buffer buffer;
        boost::system::error_code lost;
        while (true) {
            co_await stream_.async_read(buffer, asio::redirect_error(use_awaitable, lost));
            if (lost) break;
            const std::string_view frame(static_cast<const char*>(buffer.data().data()), buffer.size());
            host::protect([&] { tell(*caller, frame); }, "server: a message");
            if (caller->isKnown()) visit->until = steady_clock::time_point::max();
            buffer.consume(buffer.size());
        }
        // Also lets `speak` come to its end, which would otherwise go on waiting for frames.
        hangUp();
    }

private:
    struct Frame {
        std::string bytes;  // empty: end the connection
        steady_clock::time_point when;
    };

    void tell(Caller& caller, std::string_view frame) const {
        if (stream_.got_text()) return caller.hearText(frame);
        if (frame.size() < 2) return;
        // Without the casts, a byte above 127 could become negative and spoil the id.
        const auto id = static_cast<unsigned char>(frame[0]) << 8 | static_cast<unsigned char>(frame[1]);
        caller.hear(static_cast<std::uint16_t>(id), frame.substr(2));
    }

    void say(std::string bytes) {
        sizeUnsaid_ += bytes.size();
        unsaid_.push_back({std::move(bytes), steady_clock::now() + milliseconds(mischief_.delay)});
        // Wakes `speak`, which may be waiting for a later time or for nothing in particular. If it
        // is writing instead, it looks at the queue again afterwards.
        news_.cancel();
        if (sizeUnsaid_ > mostUnsaid) close();
    }

    asio::awaitable<void> speak() {
        const auto self = shared_from_this();
        boost::system::error_code woken, lost;
        while (!lost) {
            const auto next = unsaid_.empty() ? steady_clock::time_point::max() : unsaid_.front().when;
            // The wait ends when the time comes or when `say` cancels it. Both lead back to the
            // top, where the queue is looked at anew, so the error code doesn't matter. The delay
            // was fixed when the frame was queued, and a later frame doesn't overtake it.
            if (next > steady_clock::now()) {
                news_.expires_at(next);
                co_await news_.async_wait(asio::redirect_error(use_awaitable, woken));
                continue;
            }
            // Taken out of the queue, since the bytes must stay alive until the write is done.
            const std::string bytes = std::move(unsaid_.front().bytes);
            unsaid_.pop_front();
            if (bytes.empty()) break;
            sizeUnsaid_ -= bytes.size();
            co_await stream_.async_write(asio::buffer(bytes), asio::redirect_error(use_awaitable, lost));
        }
        // Closing makes the read in `serve` fail, so that the other coroutine ends too. Cancelling
        // the timer releases the line that its handler holds.
        close();
        end_.cancel();
    }

    void close() {
        boost::system::error_code ignored;
        stream_.next_layer().close(ignored);
    }

    beast::websocket::stream<tcp::socket> stream_;
    asio::steady_timer news_, end_;
    std::deque<Frame> unsaid_;
    std::size_t sizeUnsaid_ = 0;
    Mischief& mischief_;
};

tcp::acceptor listen(asio::io_context& context, int port) {
    try {
        return {context, {asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)}};
    } catch (const boost::system::system_error& error) {
        throw std::runtime_error("port " + std::to_string(port) + ": " + error.code().message());
    }
}

}  // namespace

const std::string& HttpRequest::operator[](const std::string& name) const {
    // Outlives the call, so that a reference can be returned for a missing name too.
    static const std::string none;
    const auto found = query.find(name);
    return found == query.end() ? none : found->second;
}

struct Network::Impl {
    Impl(int port, Events e, Mischief& m, milliseconds patience)
        : events(std::move(e)), mischief(m), visits(patience), acceptor(listen(context, port)) {}
    void start() {
        // Both coroutines are queued before the thread starts; without work, `context.run` would
        // return at once.
        asio::co_spawn(
            context, [this] { return accept(); }, asio::detached);
        asio::co_spawn(
            context, [this] { return tick(); }, asio::detached);
        thread = std::thread([this] { context.run(); });
    }
    ~Impl() {
        context.stop();
        thread.join();
    }

    asio::awaitable<void> accept() {
        while (true) {
            boost::system::error_code error;
            tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
            // A failed accept may mean that handles have run out, so it too ends a waiting
            // connection. If nobody can be cut off, the pause below keeps the loop from spinning.
            const bool hasRoom = (!error && visits.haveRoom()) || visits.makeRoom();
            if (!hasRoom) {
                socket.close(error);
                asio::steady_timer timer(context, pause);
                co_await timer.async_wait(use_awaitable);
            }
            if (!socket.is_open()) continue;
            socket.set_option(tcp::no_delay(true), error);
            asio::co_spawn(
                context, [this, socket = std::move(socket)]() mutable { return serve(std::move(socket)); },
                asio::detached);
        }
    }

    asio::awaitable<void> serve(tcp::socket socket) {
        beast::flat_buffer buffer(largestRequest);
        beast::http::request<beast::http::empty_body> request;
        std::optional<Visits::Entry> visit(std::in_place, visits, [&] {
            boost::system::error_code ignored;
            socket.close(ignored);
        });
        // If this fails, or the socket is closed meanwhile, it throws. `detached` drops the
        // exception, and the locals clean up.
        co_await beast::http::async_read(socket, buffer, request, use_awaitable);
        if (beast::websocket::is_upgrade(request)) {
            // Must come before the move, since the callback of this entry refers to the local
            // socket. The line enters the list again with a callback and a deadline of its own.
            visit.reset();
            const auto line = std::make_shared<WebSocketLine>(std::move(socket), mischief);
            co_await line->serve(std::move(request), events.called, visits);
            co_return;
        }
        (*visit)->until = steady_clock::now() + timeToAnswer;
        const std::string_view target(request.target().data(), request.target().size());
        std::string answer = written(events.asked(readTarget(target)));
        asio::steady_timer timer(context, milliseconds(mischief.delay));
        co_await timer.async_wait(use_awaitable);
        // Waits until the client gives up.
        if (mischief.mute) co_await socket.async_wait(tcp::socket::wait_read, use_awaitable);
        // Happens once, as the flag is cleared. The Content-Length still names the whole body, so
        // the client can notice the loss.
        if (std::exchange(mischief.cut, false)) answer.resize(answer.size() / 2);
        co_await asio::async_write(socket, asio::buffer(answer), use_awaitable);
        socket.shutdown(tcp::socket::shutdown_send);
    }

    asio::awaitable<void> tick() {
        asio::steady_timer timer(context);
        while (true) {
            timer.expires_after(pause);
            co_await timer.async_wait(use_awaitable);
            visits.endOverdue();
            host::protect(events.tick, "server: the time");
        }
    }

    static constexpr milliseconds pause{100};

    const Events events;
    Mischief& mischief;
    // Must stand before `context`: members are destroyed in reverse, and the context destroys the
    // coroutines that are still suspended, whose entries then erase themselves from this list.
    Visits visits;
    asio::io_context context{1};
    tcp::acceptor acceptor;
    std::thread thread;
};

Network::Network(int port, Events events, milliseconds patience)
    : impl_(std::make_unique<Impl>(port, std::move(events), mischief, patience)) {
    impl_->start();
}

Network::~Network() = default;

// Asks the socket, so that it is the real port even if 0 was requested.
int Network::port() const { return impl_->acceptor.local_endpoint().port(); }

// The task hands an exception of `work` on to the caller through `get`. Must not be called on the
// server's own thread, which would then wait for itself forever.
void Network::run(const std::function<void()>& work) {
    std::packaged_task<void()> task(work);
    auto done = task.get_future();
    asio::post(impl_->context, [&task] { task(); });
    done.get();
}

}  // namespace korvalt::server
