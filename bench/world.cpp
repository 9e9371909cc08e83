// Measures what the world map costs: to drag while armies cross all of it, and to look at while one of them
// marches by.
#include <cstdio>
#include <optional>

#include "base/ServerTimeData.h"
#include "bench/Game.h"
#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "engine/Touches.h"
#include "game/main/MainScreen.h"
#include "game/world/CityWorld.h"
#include "host/Clock.h"
#include "protocol/march.pb.h"

namespace {

using namespace korvalt;

constexpr int framesASecond = 60;
constexpr Tile home{150, 150};
constexpr int secondsPerTile = 12;

std::optional<host::ManualClock> passing;

// Something on every third tile around the player's city.
pb::SseBattleField land() {
    pb::SseBattleField land;
    land.set_queryindex(1);
    for (int y = home.y - 20; y < home.y + 20; ++y)
        for (int x = home.x - 20; x < home.x + 20; ++x) {
            if ((x + y * 7) % 3 != 0) continue;
            auto& object = *land.add_grid();
            object.set_x(x);
            object.set_y(y);
            const bool city = (x + y) % 2 == 0;
            object.set_type(city ? pb::SseBattleField::CITY : pb::SseBattleField::RESOURCE);
            object.set_res(city ? 0 : 1035);
            object.set_level(15);
            object.set_name("Thornwick");
        }
    return land;
}

// One army to each place, in the middle of its way.
pb::SseMarch armies(std::initializer_list<Tile> places) {
    pb::SseMarch armies;
    armies.set_x(home.x);
    armies.set_y(home.y);
    const int now = static_cast<int>(ServerTimeData->serverNowTimeS());
    for (const Tile place : places) {
        auto& march = *armies.add_march();
        const int seconds = std::abs(place.x - home.x) * secondsPerTile;
        march.set_id(armies.march_size() + 1);
        march.set_state(pb::SseMarch::AttackCityForward);
        march.set_x(place.x);
        march.set_y(place.y);
        march.set_start(now - 5);
        march.set_reach(now - 5 + seconds);
        march.set_generaltypeid(20005);
        march.set_generalnameid(20005);
    }
    return armies;
}

void frame() {
    passing->advance(1000. / framesASecond);
    engine::stage().step();
    engine::stage().draw();
}

// The finger goes round in a circle, from frame to frame.
class Finger {
public:
    Finger() { touches().down(1, at()); }
    void drag() {
        step_ = (step_ + 1) % framesASecond;
        touches().move(1, at());
        frame();
    }
    void lift() { touches().up(1, at()); }

private:
    static engine::Touches& touches() { return engine::stage().touches(); }
    engine::Vec2 at() const {
        const int half = framesASecond / 2;
        const float way = static_cast<float>(step_ < half ? step_ : 2 * half - step_) * 8;
        return {320 + way / 2, 300 + way};
    }
    int step_ = 0;
};

void aSecond() {
    for (int i = 0; i < framesASecond; ++i) frame();
}

void aSecondUnderAFinger() {
    Finger finger;
    for (int i = 0; i < framesASecond; ++i) finger.drag();
    finger.lift();
}

}  // namespace

int main() {
    passing.emplace();
    Game game;
    pb::SseUserData lord;
    lord.set_level(10);
    game.server.send(lord);
    game.server.send(armies({{0, 10}, {299, 40}, {2, 290}, {290, 299}}));
    Ui->toWorld();
    game.server.send(land());
    aSecond();

    {
        Finger finger;
        for (int i = 0; i < 10; ++i) finger.drag();
        const Recording recording;
        std::printf("%zu quads in %zu batches\n", recording.quads(), recording.batches());
        printRatio(
            "a frame of the dragged map with four armies : its quads", 1.3, [&] { finger.drag(); },
            [&] { recording.draw(); });
        finger.lift();
    }

    game.server.send(armies({{299, 150}}));
    game.takeGift();
    aSecond();
    printRatio("a second of the resting map with one army : one of dragging", 0.3, aSecond,
               aSecondUnderAFinger);
}
