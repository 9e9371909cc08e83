// Leads a new player from the logo through his first battle, and then walks from the login screen through the
// city, the fields, the world and fifteen windows, twice, at the pace of a phone. Prints the longest frame of
// each step. Each round begins with a new player, and the best round counts. The time for filling pixels is
// left out, as a graphics chip does that on phones. The time by the clock includes waits for other programs,
// such as a compiler.
#include <SDL.h>
#include <dlfcn.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "app/Game.h"
#include "app/Road.h"
#include "engine/Canvas.h"
#include "engine/TextInput.h"
#include "engine/Touches.h"
#include "game/battle/SceneBattle.h"
#include "game/main/MainScreen.h"
#include "host/Log.h"
#include "host/Settings.h"
#include "host/testing/TestFolders.h"
#include "server/testing/LocalServer.h"
#include "server/testing/Riches.h"
#include "ui/DialogManager.h"
#include "ui/Windows.h"

namespace {

using namespace korvalt;

constexpr int rounds = 3;
constexpr double longestFrame = 16, longestEntry = 0.8;  // milliseconds, seconds
constexpr int mostMemory = 250;                          // MB, with the server
constexpr auto pace = std::chrono::microseconds(16'667);

// Milliseconds, by the clock and of the main thread alone.
struct Time {
    double passed = 0, worked = 0;

    static Time now() {
        timespec worked;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &worked);
        const std::chrono::duration<double, std::milli> passed =
            std::chrono::steady_clock::now().time_since_epoch();
        return {passed.count(),
                static_cast<double>(worked.tv_sec) * 1e3 + static_cast<double>(worked.tv_nsec) / 1e6};
    }
    Time operator-(Time other) const { return {passed - other.passed, worked - other.worked}; }
    Time operator+(Time other) const { return {passed + other.passed, worked + other.worked}; }
};

Time filling;  // the time spent on filling pixels so far

struct Step {
    std::string name;
    Time longest;
};
std::vector<Step> steps;

void begin(const std::string& name) { steps.push_back({name, {}}); }

// Plays one frame, with what the player does in it.
void frame(const std::function<void()>& action = {}) {
    static auto next = std::chrono::steady_clock::now();
    const Time start = Time::now(), filled = filling;
    if (action) action();
    engine::stage().handleEvents();
    engine::stage().step();
    engine::stage().draw();
    const Time took = Time::now() - start - (filling - filled);
    Time& longest = steps.back().longest;
    longest = {std::max(longest.passed, took.passed), std::max(longest.worked, took.worked)};
    next = std::max(next + pace, std::chrono::steady_clock::now());
    std::this_thread::sleep_until(next);
}

void wait(double seconds) {
    for (int left = static_cast<int>(seconds * 60); left > 0; --left) frame();
}

bool sees(std::string_view name) {
    const engine::Node* node = engine::stage().root().find(name);
    return node && node->shown();
}

// Plays until this is true. Returns how many seconds have passed in the game.
double until(const std::function<bool()>& condition) {
    constexpr double longest = 60;
    const engine::Scheduler& time = engine::stage().scheduler();
    const double start = time.now();
    while (!condition()) {
        if (time.now() - start > longest) throw std::runtime_error(steps.back().name + " never ends");
        frame();
    }
    return time.now() - start;
}

void tap(engine::Vec2 point) {
    while (engine::stage().touches().hasJustCome(point)) frame();
    frame([=] { engine::stage().touches().down(1, point); });
    wait(0.05);
    frame([=] { engine::stage().touches().up(1, point); });
}

void tap(std::string_view name) { tap(engine::stage().root().find(name)->screenFrame().centre()); }

bool inCity() { return sees("zhuUI_neicheng") && !sees("dengluloading_1"); }

void signUp() {
    begin("first start");
    until([] { return sees("TextButton_jinru"); });
    begin("film");
    tap("TextButton_jinru");
    wait(1);
    tap("video");
    begin("name");
    until([] { return sees("tiName"); });
    wait(1);
    engine::stage().textInput().type("Ada");
    tap("TextButton_queren");
    until(inCity);
}

void fightFirstBattle(server::LocalServer& server) {
    const auto followGuide = [&](const std::function<bool()>& condition) {
        until([&] {
            if (const auto place = Road::askedTap())
                tap(*place);
            else
                server->pass(1);
            return condition();
        });
    };
    begin("guide");
    followGuide([] { return DialogManager->find<SceneBattle>() != nullptr; });
    begin("first battle");
    followGuide([] { return !DialogManager->find<SceneBattle>(); });
}

// Returns the seconds from the tap on "Enter" to the city.
double enter() {
    begin("start");
    until([] { return sees("TextButton_jinru"); });
    begin("login screen");
    wait(1);
    begin("entering");
    tap("TextButton_jinru");
    const double took = until(inCity);
    begin("city");
    wait(2);
    return took;
}

void walk() {
    for (const auto& [left, name] :
         {std::pair(SceneKind::City, "fields"), std::pair(SceneKind::Resource, "world"),
          std::pair(SceneKind::World, "city again")}) {
        begin(name);
        frame([=] { Ui->changeScene(left); });
        wait(1.5);
    }
    for (const char* window :
         {"TownWindow", "CampWindow", "CollegeWindow", "SmithyWindow", "FuBenWindow", "ItemWindow",
          "ChargeWindow", "AlehouseWindow", "EquipWindow", "PlayerInfoWindow", "MailWindow", "NChatWindow",
          "RankWindow", "TaskWindow", "SettingWindow"}) {
        begin(window);
        frame([=] { openWindow(window); });
        wait(0.7);
        frame([] { DialogManager->closeAll(false); });
        wait(0.4);
    }
}

// The memory of this program, in MB.
int memory() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (word == "VmRSS:" && status >> word) return std::stoi(word) / 1000;
    return 0;
}

// Counts the time of this function as filling pixels.
template <class Function>
void fill(Function function) {
    const Time start = Time::now();
    function();
    filling = filling + (Time::now() - start);
}

}  // namespace

// These are called in place of SDL's own functions.
extern "C" void SDL_RenderPresent(SDL_Renderer* renderer) {
    static const auto real =
        reinterpret_cast<decltype(&SDL_RenderPresent)>(dlsym(RTLD_NEXT, "SDL_RenderPresent"));
    fill([&] { real(renderer); });
}

// Counts as filling pixels, since only textures without a graphics chip are cleared first.
extern "C" SDL_Texture* SDL_CreateTexture(SDL_Renderer* renderer, Uint32 format, int access, int width,
                                          int height) {
    static const auto real =
        reinterpret_cast<decltype(&SDL_CreateTexture)>(dlsym(RTLD_NEXT, "SDL_CreateTexture"));
    SDL_Texture* texture = nullptr;
    fill([&] { texture = real(renderer, format, access, width, height); });
    return texture;
}

// Before a texture changes, SDL fills in what was drawn so far, which counts as filling pixels too.
extern "C" int SDL_UpdateTexture(SDL_Texture* texture, const SDL_Rect* rect, const void* pixels, int pitch) {
    static const auto real =
        reinterpret_cast<decltype(&SDL_UpdateTexture)>(dlsym(RTLD_NEXT, "SDL_UpdateTexture"));
    fill([] { SDL_RenderFlush(engine::stage().canvas().renderer()); });
    return real(texture, rect, pixels, pitch);
}

int main() {
    // Large pieces of memory go back as soon as nobody uses them, so that they aren't counted.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    for (const char* driver : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER"}) setenv(driver, "dummy", 1);
    std::vector<Step> best;
    double entry = 100;
    int most = 1000;
    for (int round = 0; round < rounds; ++round) {
        const host::TestFolders folders;
        server::LocalServer server("", true);
        host::Settings& settings = host::settings();
        settings.loginUrl = settings.downloadUrl = server.address();
        settings.data = "build/assets";
        settings.home = folders.writable;
        host::setDebugFlag(false);

        std::optional<Game> game(std::in_place);
        signUp();
        fightFirstBattle(server);
        server->change("Ada", server::enrich);
        game.reset();
        game.emplace();
        entry = std::min(entry, enter());
        most = std::min(most, memory());
        walk();
        walk();
        if (best.empty()) best = steps;
        for (size_t i = 0; i < steps.size(); ++i) {
            Time& longest = best[i].longest;
            longest = {std::min(longest.passed, steps[i].longest.passed),
                       std::min(longest.worked, steps[i].longest.worked)};
        }
        steps.clear();
    }
    for (const Step& step : best)
        std::printf("%-20s %5.1f ms of work (at most %g), %5.1f ms by the clock\n", step.name.c_str(),
                    step.longest.worked, longestFrame, step.longest.passed);
    std::printf("in the city after %.2f s (at most %g), with %d MB (at most %d)\n", entry, longestEntry, most,
                mostMemory);
}
