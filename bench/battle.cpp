// Measures the dearest frame of a great battle: six squads a side, of all arms, that strike one after the
// other and all at once.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <thread>
#include <vector>

#include "bench/Game.h"
#include "engine/Picture.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "ui/AnimationModel.h"
#include "ui/DialogManager.h"

namespace {

using namespace korvalt;

constexpr int battles = 4, rounds = 10, steps = 60 * 30;
constexpr int soldiers[] = {20004, 30005, 20006, 10005, 40006, 10004};

pb::PB_BattleProfile greatBattle() {
    TestBattle battle;
    for (int slot = 0; slot < 6; ++slot) {
        battle.attacker(slot, soldiers[slot], 5000);
        battle.defender(slot, soldiers[5 - slot], 5000);
    }
    for (int i = 0; i < rounds; ++i) {
        std::vector<TestBattle::Blow> blows;
        for (int target = 0; target < (i % 4 == 0 ? 6 : 1); ++target)
            blows.push_back({.slot = i / 2 % 6, .target = (i + target) % 6, .harm = 12'800, .drop = 150});
        battle.round(blows);
    }
    return battle.record;
}

float ownSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<float>(time.tv_sec) + static_cast<float>(time.tv_nsec) * 1e-9f;
}

// The milliseconds that the main thread needs for each step of a battle. The battle has to read its pictures
// again, which another thread does, so time must pass as for a player.
std::vector<float> play(const pb::PB_BattleProfile& battle) {
    using namespace std::chrono;
    engine::stage().pictures().forget();
    playBattle(battle, {});
    std::vector<float> times(steps);
    auto next = steady_clock::now();
    for (float& time : times) {
        const float start = ownSeconds();
        engine::stage().step();
        engine::stage().draw();
        time = (ownSeconds() - start) * 1000;
        std::this_thread::sleep_until(next += 16'667us);
    }
    DialogManager->closeAll(true);
    return times;
}

}  // namespace

int main() {
    for (const char* driver : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER"}) setenv(driver, "dummy", 1);
    Game game({.title = "battle"});
    // The client reads these animations while it starts.
    for (const int soldier : soldiers)
        Animations->load("animation/war/anim_" + std::to_string(soldier) + ".xml");
    for (const char* mark : {"frog", "blow", "pkStar"})
        Animations->load(std::string("animation/war/anim_") + mark + ".xml");
    const auto battle = greatBattle();
    // The machines are noisy. So each frame counts with its shortest time in all battles.
    std::vector<float> best = play(battle);
    for (int i = 1; i < battles; ++i) {
        const auto again = play(battle);
        for (size_t step = 0; step < best.size(); ++step) best[step] = std::min(best[step], again[step]);
    }
    const auto dearest = std::ranges::max_element(best);
    std::printf("the dearest frame of a battle, after %.1f seconds: %.1f ms (at most 16)\n",
                static_cast<double>(dearest - best.begin()) / 60, static_cast<double>(*dearest));
}
