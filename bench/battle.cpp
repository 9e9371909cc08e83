// Measures the dearest frame of a great battle: six squads a side, of all arms, that strike one after the
// other and all at once.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "bench/Game.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "ui/AnimationModel.h"

namespace {

using namespace korvalt;

constexpr int battles = 10, rounds = 12, steps = 60 * 45;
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

// What the player comes from.
void showCity(Game& game) {
    pb::SseCity city;
    city.add_construction()->set_level(15);
    game.server.send(city);
    game.server.send(pb::SseUserData());
    game.server.send(pb::SseResource());
    for (int i = 0; i < 120; ++i) {
        engine::stage().step();
        engine::stage().draw();
    }
    // The client reads them while it starts.
    for (const int soldier : soldiers)
        Animations->load("animation/war/anim_" + std::to_string(soldier) + ".xml");
    for (const char* mark : {"frog", "blow", "pkStar"})
        Animations->load(std::string("animation/war/anim_") + mark + ".xml");
}

// Milliseconds for each step of a battle. A process of its own plays it, so that each is the first one.
std::vector<float> play(const pb::PB_BattleProfile& battle) {
    std::vector<float> times(steps);
    int ends[2];
    if (pipe(ends) != 0) return times;
    if (fork() == 0) {
        playBattle(battle, {});
        for (float& time : times) {
            const std::clock_t start = std::clock();
            engine::stage().step();
            engine::stage().draw();
            time = static_cast<float>(std::clock() - start) * 1000 / CLOCKS_PER_SEC;
        }
        for (float& time : times)
            if (write(ends[1], &time, sizeof time) != sizeof time) break;
        _exit(0);
    }
    for (float& time : times)
        if (read(ends[0], &time, sizeof time) != sizeof time) break;
    wait(nullptr);
    close(ends[0]);
    close(ends[1]);
    return times;
}

}  // namespace

int main() {
    Game game;
    showCity(game);
    const auto battle = greatBattle();
    // The machines are noisy: a step counts as in the battle that had it quickest.
    std::vector<float> best = play(battle);
    for (int i = 1; i < battles; ++i) {
        const auto again = play(battle);
        for (size_t step = 0; step < best.size(); ++step) best[step] = std::min(best[step], again[step]);
    }
    const auto dearest = std::ranges::max_element(best);
    std::printf("the dearest frame of a battle, after %.1f seconds: %.1f ms (at most 16)\n",
                static_cast<double>(dearest - best.begin()) / 60, static_cast<double>(*dearest));
}
