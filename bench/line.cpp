// Measures how long a player waits if each answer takes three seconds: until he can press "Enter", and from
// then on until he sees his city. This runs in real time.
#include <chrono>
#include <cstdio>
#include <functional>
#include <optional>
#include <string_view>
#include <thread>

#include "app/Game.h"
#include "app/Road.h"
#include "host/Log.h"
#include "host/Settings.h"
#include "host/testing/TestFolders.h"
#include "server/testing/LocalServer.h"

using namespace korvalt;

namespace {

constexpr int answerMilliseconds = 3000;

// Hands the pilot a sixtieth of a second at a time, then sleeps until the start plus the steps
// before this one. Sleeping until a point in time, not for a length of time, lets a slow step be
// made up by the next ones. What is printed is the real time that passed, and the limit is only
// printed next to it. Nothing but the condition ends the loop.
void measure(const char* what, double limit, engine::Pilot& pilot, const std::function<bool()>& condition) {
    using std::chrono::steady_clock;
    const auto start = steady_clock::now();
    constexpr double step = 1 / 60.;
    double seconds = 0;
    for (; !condition(); seconds += step) {
        pilot.wait(step);
        std::this_thread::sleep_until(start + std::chrono::duration<double>(seconds));
    }
    std::printf("%-40s %5.1f s (at most %g)\n", what,
                std::chrono::duration<double>(steady_clock::now() - start).count(), limit);
}

}  // namespace

int main() {
    const host::TestFolders folders;
    server::LocalServer server;
    host::Settings& settings = host::settings();
    settings.loginUrl = settings.downloadUrl = server.address();
    settings.data = "build/assets";
    settings.home = folders.writable;
    settings.headless = true;
    host::setDebugFlag(false);

    // An optional, so that one game can end before another begins. The first one creates the
    // player while the server still answers at once; only the second one meets the delay.
    std::optional<Game> game(std::in_place);
    Road().enterAsNewPlayer("Ada");
    game.reset();
    server->misbehave([](server::Mischief& mischief) { mischief.delay = answerMilliseconds; });
    game.emplace();
    engine::Pilot pilot;
    measure("To the login screen", 9, pilot, [&] { return pilot.sees("TextButton_jinru"); });
    pilot.tap("TextButton_jinru");
    measure("From there to the city", 10, pilot, [&] { return !pilot.sees("dengluloading_1"); });
}
