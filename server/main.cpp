/*
 * Runs the server until it is told to stop: main() reads the settings, opens the folders and gives
 * serve() one function that prints the address and one that waits for a signal.
 */
#include <csignal>
#include <exception>
#include <iostream>

#include "host/Files.h"
#include "host/Log.h"
#include "server/Serve.h"

int main(int argc, char** argv) {
    korvalt::server::Settings settings;
    if (const auto status = settings.read("korvalt-server.conf", argc, argv)) return *status;
    host::setDebugFlag(settings.debug);
    sigset_t stop;
    sigemptyset(&stop);
    sigaddset(&stop, SIGINT);
    sigaddset(&stop, SIGTERM);
    sigaddset(&stop, SIGHUP);
    // sigwait() needs these signals blocked in all threads; otherwise one of them would end the
    // process without a proper stop.
    pthread_sigmask(SIG_BLOCK, &stop, nullptr);  // also for the threads that begin now
    try {
        if (!host::openFolders(settings.data, settings.home)) return 1;
        korvalt::server::serve(
            settings,
            [](const std::string& address) {
                std::cout << "korvalt-server listens on " << address << std::endl;
            },
            [&] {
                int signal;
                sigwait(&stop, &signal);
            });
    } catch (const std::exception& error) {
        std::cerr << "korvalt-server: " << error.what() << '\n';
        return 1;
    }
}
