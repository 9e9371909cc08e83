#include "server/Serve.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <optional>
#include <stdexcept>
#include <thread>

#include "host/Files.h"
#include "host/Protect.h"
#include "server/Server.h"

namespace korvalt::server {

namespace {

constexpr const char* addressFile = "server/address.txt";

constexpr const char* beforePort = "http://127.0.0.1:";
constexpr std::chrono::milliseconds pause{50};

// A lock on a file, which shows who still uses the server. Guests hold it together. The server waits until it
// can hold it alone, when all guests have left. A process that ends in any way gives it back.
class GuestBook {
public:
    explicit GuestBook(int kind)
        : file_(open((host::writableFolder() + ".guests").c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW,
                     0600)),
          isHeld_(flock(file_, kind) == 0) {}
    ~GuestBook() { close(file_); }
    GuestBook(const GuestBook&) = delete;
    GuestBook& operator=(const GuestBook&) = delete;

    bool isHeld() const { return isHeld_; }

private:
    const int file_;
    const bool isHeld_;
};

// The server of a folder that this process has claimed. If an earlier server was killed, its guests are still
// looking for it, so this one takes its port.
class Host {
public:
    explicit Host(Settings& settings) {
        const auto givenOut = host::readOwnFile(addressFile);
        if (givenOut && !GuestBook(LOCK_EX | LOCK_NB).isHeld())
            settings.port = std::atoi(givenOut->substr(std::strlen(beforePort)).c_str());
        server_.emplace(settings);
        if (!host::writeFile(addressFile, address())) throw std::runtime_error("nothing can be kept");
    }
    // Stays until the last guest has left.
    ~Host() {
        const GuestBook everybodyHasLeft(LOCK_EX);
        server_->rest();
        (void)host::removeFile(addressFile);
    }

    std::string address() const { return beforePort + std::to_string(server_->port()) + "/"; }

private:
    std::optional<Server> server_;
};

// Waits as the guest of another server, and takes its place when that is killed.
void stay(std::unique_ptr<GuestBook> guest, Settings& settings, const std::function<void()>& wait) {
    std::unique_ptr<Host> heir;
    {
        const std::jthread watch([&](const std::stop_token& isOver) {
            while (!isOver.stop_requested() && !heir) {
                std::this_thread::sleep_for(pause);
                if (host::claimWritableFolder())
                    host::protect([&] { heir = std::make_unique<Host>(settings); }, "server: taking over");
            }
        });
        wait();
    }
    guest.reset();  // or else the heir would wait for this guest too
}

}  // namespace

void serve(Settings& settings, const std::function<void(const std::string& address)>& announce,
           const std::function<void()>& wait) {
    for (int tries = 0; !host::claimWritableFolder(); ++tries) {
        auto guest = std::make_unique<GuestBook>(LOCK_SH);
        if (const auto address = host::readOwnFile(addressFile)) {
            announce(*address);
            return stay(std::move(guest), settings, wait);
        }
        if (tries == 100)
            throw std::runtime_error("another server has the folder and doesn't say where it is");
        std::this_thread::sleep_for(pause);  // the other server is just starting or ending
    }
    const Host host(settings);
    announce(host.address());
    wait();
}

}  // namespace korvalt::server
