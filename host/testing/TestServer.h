/*
 * Listens on a free port of the loopback address and plays a scripted server there. The first
 * thread accepts connections and starts one more for each, which wraps the socket in a Client,
 * does the TLS handshake if asked, and runs the test's function. The accepting thread and the
 * destructor share the list of sockets under the mutex. Destruction shuts the sockets down to wake
 * blocked calls, joins the threads and only then closes the descriptors.
 */
#pragma once

#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdio>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace host {

// A server on this machine that says what a test wants, byte for byte, also what no sound server would say.
class TestServer {
public:
    class Client {
    public:
        // Reads up to a blank line, which ends the head of a request. A client that hangs up before that is
        // served no further.
        std::string readHead() {
            std::size_t end;
            while ((end = received_.find("\r\n\r\n")) == std::string::npos)
                if (!receive()) throw HungUp();
            // Takes the blank line along. Bytes behind it, such as a first frame that came in the
            // same packet, stay buffered for the next read.
            return take(end + 4);
        }
        // Returns fewer bytes than asked, perhaps none, when the client hangs up first, so callers
        // have to look at the size.
        std::string read(std::size_t count) {
            while (received_.size() < count && receive()) {
            }
            return take(count);
        }
        void waitForHangUp() {
            while (receive()) {
            }
        }
        void send(const std::string& bytes) {
            if (tls_) {
                SSL_write(tls_, bytes.data(), bytes.size());
            } else {
                for (std::size_t done = 0; done < bytes.size();) {
                    // The system may take only a part, so the loop goes on behind what was sent.
                    // The flag turns a signal for a closed connection into an error, which ends
                    // the sending quietly.
                    const ssize_t count =
                        ::send(socket_, bytes.data() + done, bytes.size() - done, MSG_NOSIGNAL);
                    if (count <= 0) return;
                    done += count;
                }
            }
        }

    private:
        friend TestServer;
        // Leaves the test's function from within readHead and is caught in serve, so that the
        // connection is still wound up there.
        struct HungUp {};

        bool receive() {
            char buffer[4096];
            const ssize_t count =
                tls_ ? SSL_read(tls_, buffer, sizeof buffer) : recv(socket_, buffer, sizeof buffer, 0);
            if (count > 0) received_.append(buffer, count);
            // An orderly end and an error both count as the client having hung up.
            return count > 0;
        }
        std::string take(std::size_t count) {
            const std::string taken = received_.substr(0, count);
            received_.erase(0, count);
            return taken;
        }

        int socket_ = -1;
        SSL* tls_ = nullptr;
        std::string received_;
    };

    // Each client is served in a thread of its own. When the function returns, the server hangs up. With TLS
    // the server shows a certificate that it made itself, for "localhost".
    explicit TestServer(std::function<void(Client& client)> serve, bool tls = false)
        : serve_(std::move(serve)) {
        if (tls) makeCertificate();
        // Port 0 lets the system choose a free one, so tests running side by side don't collide;
        // getsockname then tells which it was.
        sockaddr_in place{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof place;
        bind(listener_, reinterpret_cast<sockaddr*>(&place), size);
        listen(listener_, 16);
        getsockname(listener_, reinterpret_cast<sockaddr*>(&place), &size);
        port = std::to_string(ntohs(place.sin_port));
        // Comes last, since the thread uses the listener and the TLS context set up above.
        threads_.emplace_back([this] { accept(); });
    }
    ~TestServer() {
        {
            std::lock_guard lock(mutex_);
            for (const int socket : sockets_) shutdown(socket, SHUT_RDWR);
        }
        for (std::size_t i = 0; i < threads_.size(); ++i)
            threads_[i].join();  // the first one adds the others
        // Not before the joins: a closed descriptor's number may be given out again while a thread
        // still uses it.
        for (const int socket : sockets_) close(socket);
        SSL_CTX_free(tls_);
        if (!certificateFile.empty()) std::remove(certificateFile.c_str());
    }
    TestServer(const TestServer&) = delete;
    TestServer& operator=(const TestServer&) = delete;

    std::string port;
    std::string certificateFile;

private:
    void accept() {
        // SIGPIPE, which the system sends when a closed connection is written to; the threads started here
        // inherit the mask.
        sigset_t broken;
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        while (true) {
            const int socket = ::accept(listener_, nullptr, nullptr);
            if (socket < 0) return;
            std::lock_guard lock(mutex_);
            sockets_.push_back(socket);
            threads_.emplace_back([this, socket] { serve(socket); });
        }
    }
    void serve(int socket) {
        Client client;
        client.socket_ = socket;
        if (tls_) {
            client.tls_ = SSL_new(tls_);
            SSL_set_fd(client.tls_, socket);
        }
        try {
            // A client that rejects the certificate breaks off the handshake, and the test's
            // function never runs for it.
            if (!tls_ || SSL_accept(client.tls_) == 1) serve_(client);
        } catch (const Client::HungUp&) {
        }
        if (tls_) SSL_shutdown(client.tls_);
        SSL_free(client.tls_);
        // Tells the client that the connection is over but keeps the descriptor, which the
        // destructor closes.
        shutdown(socket, SHUT_RDWR);
    }
    void makeCertificate() {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        // Valid from a minute ago, so that a start time rounded or slightly ahead does no harm,
        // until an hour from now.
        X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        // Issuer and subject are the same, so a client can verify the certificate only if it is
        // given this very one, through certificateFile.
        X509_set_issuer_name(certificate, name);
        X509_sign(certificate, key, EVP_sha256());
        tls_ = SSL_CTX_new(TLS_server_method());
        SSL_CTX_use_certificate(tls_, certificate);
        SSL_CTX_use_PrivateKey(tls_, key);

        // An array rather than a pointer to a literal, because mkstemp writes the final name into
        // it.
        char path[] = "/tmp/korvalt-certificate-XXXXXX";
        std::FILE* file = fdopen(mkstemp(path), "w");
        PEM_write_X509(file, certificate);
        std::fclose(file);
        certificateFile = path;
        // The context holds its own references to the certificate and the key.
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    std::function<void(Client&)> serve_;
    int listener_ = socket(AF_INET, SOCK_STREAM, 0);
    SSL_CTX* tls_ = nullptr;
    std::mutex mutex_;
    // Starts with the listener, so it must be declared after it, and the destructor's loops then
    // cover both kinds of socket.
    std::vector<int> sockets_{listener_};
    std::vector<std::thread> threads_;
};

}  // namespace host
