/*
 * Runs HTTP requests on one network thread and hands their outcome to the main thread. The main
 * thread makes a Transfer and queues a command that starts it. The network thread carries out the
 * commands, drives curl, and posts finish() when a request is over. A Transfer's fields are split
 * between the two threads: the network thread leaves the answer and the problem alone once it has
 * posted finish(), and the callbacks are called and cleared on the main thread. Letting go of a
 * subscription clears the callbacks at once, so a finish() that is already posted then does
 * nothing.
 */
#include "host/Http.h"

#include <curl/curl.h>
#include <signal.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <thread>

#include "host/Files.h"
#include "host/Log.h"
#include "host/MainThread.h"
#include "host/NewFile.h"

namespace host {

HttpLimits httpLimits;

namespace {

// Queries may hold logins, so logs show addresses without them.
std::string forLog(const std::string& address) { return address.substr(0, address.find('?')); }

// Names go in as they are, and only values are encoded. An address that has a query already is
// continued: "/echo?a=1" with b = 2 becomes "/echo?a=1&b=2".
std::string withQuery(const std::string& address, const Query& query) {
    std::string result = address;
    char separator = address.find('?') == address.npos ? '?' : '&';
    for (const auto& [name, value] : query) {
        // For a length of 0 curl measures the string itself, so an empty value stays empty and
        // gives "name=".
        const std::unique_ptr<char, decltype(&curl_free)> encoded(
            curl_easy_escape(nullptr, value.data(), static_cast<int>(value.size())), curl_free);
        result += separator + name + '=' + encoded.get();
        separator = '&';
    }
    return result;
}

// One request on its way.
struct Transfer : Subscription::Slot, std::enable_shared_from_this<Transfer> {
    std::string address;
    std::string name;  // of the file that a download writes
    // A copy taken on the main thread, so the network thread needn't read the global, and a later
    // change touches new requests only.
    HttpLimits limits = httpLimits;
    std::size_t mostBytes = limits.answerBytes;

    // Used by the network thread until the request is over.
    std::string body;
    // Set for downloads only; without it receive() gathers the answer in `body`.
    std::optional<NewFile> file;
    std::size_t received = 0;
    std::string problem;
    Fetched result = Fetched::Whole;

    // Used by the main thread alone.
    std::function<void(Fetched result)> ended;
    std::function<void(std::int64_t, std::int64_t)> progress;

    // Written by the network thread while the main thread reads them, hence atomic.
    std::atomic<std::int64_t> bytes = 0, total = 0;
    std::atomic<bool> progressPosted = false;

    void end() override;
    void finish();
};

// Names of the downloads that haven't ended. Used by fetch(), end() and finish() on the main
// thread, so it needs no lock.
std::set<std::string>& namesInProgress() {
    static auto& names = *new std::set<std::string>;
    return names;
}

// Called by curl for each piece of the body. Returning anything but `size` makes curl stop with
// CURLE_WRITE_ERROR.
std::size_t receive(char* data, std::size_t, std::size_t size, void* user) {
    Transfer& transfer = *static_cast<Transfer*>(user);
    transfer.received += size;
    // Checked before the piece is stored, so no more than `mostBytes` are ever kept; exactly that
    // many still pass.
    if (transfer.received > transfer.mostBytes) {
        transfer.problem = "it is too large";
        return 0;
    }
    if (!transfer.file) {
        transfer.body.append(data, size);
    } else if (!transfer.file->write({data, size})) {
        // `problem` stays empty here, by which problemOf() tells a failed write from an answer
        // that is too large.
        return 0;
    }
    return size;
}

int tellProgress(void* user, curl_off_t total, curl_off_t bytes, curl_off_t, curl_off_t) {
    Transfer& transfer = *static_cast<Transfer*>(user);
    // Curl calls this even when nothing has moved. Any other return value than 0 would end the
    // request.
    if (bytes == transfer.bytes) return 0;
    transfer.bytes = bytes;
    transfer.total = total;
    // At most one report waits for the main thread, however many pieces arrive during a frame.
    if (!transfer.progressPosted.exchange(true)) {
        post([transfer = transfer.shared_from_this()] {
            // Cleared before the counts are read. The other way round, a change between the two
            // steps would go unreported.
            transfer->progressPosted = false;
            const auto progress = transfer->progress;  // a copy, since the callback may end this request
            if (progress) progress(transfer->bytes, transfer->total);
        });
    }
    return 0;
}

// The thread that all requests run on.
class Network {
public:
    static Network& instance() {
        // Never destroyed, since requests may be given up while the process ends.
        static auto& network = *new Network;
        return network;
    }

    void start(std::shared_ptr<Transfer> transfer) {
        command([this, transfer = std::move(transfer)] { begin(transfer); });
    }

    void giveUp(std::shared_ptr<Transfer> transfer) {
        // The main thread doesn't know the handle, so the transfer itself is looked for. It is
        // gone when the request has been concluded meanwhile.
        command([this, transfer = std::move(transfer)] {
            const auto at = std::ranges::find(running_, transfer, [](auto& entry) { return entry.second; });
            if (at != running_.end()) remove(at->first);
        });
    }

private:
    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
        // Started last, since run() uses `multi_` at once.
        thread_ = std::thread([this] { run(); });
        std::atexit([] {
            // Set by a command, so that only the network thread touches the flag. The join then
            // waits until run() has removed what was still under way.
            instance().command([] { instance().stopping_ = true; });
            instance().thread_.join();
        });
    }

    void command(std::function<void()> command) {
        {
            std::lock_guard lock(mutex_);
            commands_.push_back(std::move(command));
        }
        // A wake-up that comes before the poll makes the next poll return at once, so no command
        // is left lying.
        curl_multi_wakeup(multi_);
    }

    void run() {
        // SIGPIPE, which the system sends when a closed connection is written to; curl doesn't block it.
        sigset_t broken;
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);
        // Blocked for this thread alone; by default the signal would end the process.
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        while (true) {
            std::vector<std::function<void()>> commands;
            {
                std::lock_guard lock(mutex_);
                // Taken out in one go, so that the commands run without the lock and other threads
                // can add more.
                commands.swap(commands_);
            }
            for (auto& command : commands) command();
            // The commands hold transfers, which would otherwise live on through the wait below.
            commands.clear();
            if (stopping_) break;
            int count;
            curl_multi_perform(multi_, &count);
            while (const CURLMsg* message = curl_multi_info_read(multi_, &count)) {
                // The result is passed by value, because conclude() removes the handle and the
                // message is invalid after that.
                if (message->msg == CURLMSG_DONE) conclude(message->easy_handle, message->data.result);
            }
            constexpr int untilSomethingHappens = 3'600'000;
            // Returns earlier for network traffic, for curl's own timeouts and for a wake-up.
            curl_multi_poll(multi_, nullptr, 0, untilSomethingHappens, nullptr);
        }
        while (!running_.empty()) remove(running_.begin()->first);
    }

    void begin(const std::shared_ptr<Transfer>& transfer) {
        CURL* handle = curl_easy_init();
        curl_easy_setopt(handle, CURLOPT_URL, transfer->address.c_str());
        // Other schemes, such as file:, fail in curl.
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        // A status of 400 or more fails before its body arrives, so an error page doesn't end up
        // in a file.
        curl_easy_setopt(handle, CURLOPT_FAILONERROR, 1L);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
        // A plain pointer will do, since `running_` holds the transfer until remove().
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS,
                         static_cast<long>(transfer->limits.answerMilliseconds));
        // An empty name marks a plain request, which must be over within a fixed time. A download
        // may take as long as it likes while bytes keep coming.
        if (transfer->name.empty()) {
            curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS,
                             static_cast<long>(transfer->limits.answerMilliseconds));
        } else {
            // The update server may have moved, so redirects are followed, but never from https to plain
            // http.
            const bool secret = transfer->address.starts_with("https:");
            curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
            curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
            curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, secret ? "https" : "http,https");
            transfer->file.emplace(writableFolder() + downloads + transfer->name);
            curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
            curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME,
                             static_cast<long>(transfer->limits.stalledSeconds));
            // Without this curl doesn't call the progress function.
            curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
            curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, tellProgress);
            curl_easy_setopt(handle, CURLOPT_XFERINFODATA, transfer.get());
        }
        running_.emplace(handle, transfer);
        curl_multi_add_handle(multi_, handle);
    }

    void conclude(CURL* handle, CURLcode result) {
        // A copy, since remove() erases the entry.
        const std::shared_ptr<Transfer> transfer = running_.at(handle);
        // What receive() has noted goes first; curl would only report a write error.
        if (transfer->problem.empty()) transfer->problem = problemOf(*transfer, handle, result);
        if (!transfer->problem.empty() && transfer->result == Fetched::Whole)
            transfer->result = Fetched::NoAnswer;
        // Before the post, so that this thread is done with the transfer when finish() runs.
        remove(handle);
        post([transfer] { transfer->finish(); });
    }

    // Puts a complete download in its place. Returns what went wrong, or "".
    static std::string problemOf(Transfer& transfer, CURL* handle, CURLcode result) {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        // The status is looked at first, because a redirect that isn't followed counts as a
        // success for curl.
        if (status >= 300) return "status " + std::to_string(status);
        const bool unwritten = result == CURLE_WRITE_ERROR && transfer.file;
        if (result != CURLE_OK && !unwritten) return curl_easy_strerror(result);
        // A file is put in place only after curl reports success, so a partial one can't replace
        // the old.
        if (!unwritten && (!transfer.file || transfer.file->putInPlace())) return "";
        transfer.result = Fetched::CantBeKept;
        return "it can't be written, " + transfer.file->problem();
    }

    void remove(CURL* handle) {
        curl_multi_remove_handle(multi_, handle);
        curl_easy_cleanup(handle);
        // Lets go of the file here, though the main thread may still hold the transfer.
        running_.at(handle)->file.reset();
        running_.erase(handle);
    }

    CURLM* multi_;
    std::thread thread_;
    bool stopping_ = false;
    std::map<CURL*, std::shared_ptr<Transfer>> running_;

    std::mutex mutex_;
    std::vector<std::function<void()>> commands_;
};

void Transfer::end() {
    // An empty `ended` marks a request that is over, so ending it twice, or after finish(), does
    // nothing.
    if (!ended) return;
    ended = nullptr;
    progress = nullptr;
    namesInProgress().erase(name);
    // The name is free already, yet a new download of it is safe to queue: commands run in order,
    // so the old file is dropped before the new one begins.
    Network::instance().giveUp(shared_from_this());
}

void Transfer::finish() {
    if (!ended) return;
    progress = nullptr;
    // Before the callback, which may thus fetch the same name again.
    namesInProgress().erase(name);
    if (!problem.empty()) warn("nothing from ", forLog(address), ": ", problem);
    // Emptied before the call, so that a callback which lets go of its own subscription finds the
    // request over and isn't destroyed while it runs.
    std::exchange(ended, nullptr)(result);
}

Subscription fetch(const std::string& address, const std::string& name, std::size_t mostBytes,
                   std::function<void(Fetched)> ended,
                   std::function<void(std::int64_t, std::int64_t)> progress) {
    // The order matters: a name that is refused for its path isn't entered as in progress.
    if (!isPathInside(name) || !namesInProgress().insert(name).second) {
        warn("refused to download ", forLog(address), " as ", name);
        return {};
    }
    const auto transfer = std::make_shared<Transfer>();
    transfer->address = address;
    transfer->name = name;
    transfer->mostBytes = mostBytes;
    transfer->ended = std::move(ended);
    transfer->progress = std::move(progress);
    Network::instance().start(transfer);
    return Subscription(transfer);
}

}  // namespace

Subscription httpGet(const std::string& address, const Query& query,
                     std::function<void(const std::string& answer)> answered) {
    const auto transfer = std::make_shared<Transfer>();
    transfer->address = withQuery(address, query);
    // The function is stored in the transfer whose body it refers to. Holding the transfer by a
    // shared pointer instead would keep it alive in a circle.
    transfer->ended = [answered = std::move(answered), &body = transfer->body](Fetched result) {
        // A partial body is dropped, so the caller sees "" for any failure.
        answered(result == Fetched::Whole ? body : std::string());
    };
    Network::instance().start(transfer);
    return Subscription(transfer);
}

Subscription download(const std::string& address, const std::string& name, std::function<void(Fetched)> ended,
                      std::function<void(std::int64_t, std::int64_t)> progress) {
    return fetch(address, name, httpLimits.downloadBytes, std::move(ended), std::move(progress));
}

Subscription downloadText(const std::string& address, const std::string& name,
                          std::function<void(Fetched)> ended) {
    return fetch(address, name, httpLimits.textBytes, std::move(ended), {});
}

}  // namespace host
