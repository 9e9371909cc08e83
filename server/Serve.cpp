#include "server/Serve.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <stdexcept>
#include <thread>

#include "host/Files.h"
#include "server/Server.h"

namespace korvalt::server {

namespace {

constexpr const char* addressFile = "server/address.txt";

// Guests hold it together, and the server alone, who waits for them. It ends with its process, however that
// ends.
class GuestBook {
public:
    explicit GuestBook(int kind)
        : file_(open((host::writableFolder() + ".guests").c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW,
                     0600)) {
        flock(file_, kind);
    }
    ~GuestBook() { close(file_); }
    GuestBook(const GuestBook&) = delete;
    GuestBook& operator=(const GuestBook&) = delete;

private:
    const int file_;
};

}  // namespace

void serve(const Settings& settings, const std::function<void(const std::string& address)>& announce,
           const std::function<void()>& wait) {
    for (int tries = 0; !host::claimWritableFolder(); ++tries) {
        const GuestBook guest(LOCK_SH);
        if (const auto address = host::readOwnFile(addressFile)) {
            announce(*address);
            return wait();
        }
        if (tries == 100)
            throw std::runtime_error("another server has the folder and doesn't say where it is");
        std::this_thread::sleep_for(std::chrono::milliseconds(50));  // it is about to come, or to go
    }
    (void)host::removeFile(addressFile);  // of a server that was killed
    const Server server(settings);
    const std::string address = "http://127.0.0.1:" + std::to_string(server.port()) + "/";
    if (!host::writeFile(addressFile, address)) throw std::runtime_error("nothing can be kept");
    announce(address);
    wait();
    const GuestBook everybodyHasLeft(LOCK_EX);
    (void)host::removeFile(addressFile);
}

}  // namespace korvalt::server
