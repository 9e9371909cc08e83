// Measures what the world map costs: to drag while armies cross all of it, and to look at while one of them
// marches by.
#include <cstdio>
#include <utility>

#include "base/ServerTimeData.h"
#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "bench/SteppedGame.h"
#include "engine/Touches.h"
#include "game/main/MainScreen.h"
#include "game/world/CityWorld.h"
#include "host/MainThread.h"
#include "protocol/march.pb.h"

namespace {

using namespace korvalt;

constexpr int framesASecond = 60;
constexpr Tile home{150, 150};
constexpr int secondsPerTile = 12;

FakeServer* server = nullptr;

// Something on every third tile around the player's city.
pb::SseBattleField land(int query) {
    pb::SseBattleField land;
    land.set_queryindex(query);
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

// In the next step, as over a network.
void answer(const google::protobuf::Message& question) {
    if (const auto* asked = dynamic_cast<const pb::SceLoadBattleField*>(&question))
        host::post([query = asked->queryindex()] { server->send(land(query)); });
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

// An army goes from home to the right. It stays in sight for half a minute.
void sendArmy() {
    server->send(armies({{299, home.y}}));
    aSecond();
}

// A finger that drags the map away and back, a little in each frame. The next finger begins in the other
// direction: the map follows each of them a little late, and would wander off otherwise.
class Finger {
public:
    Finger() : side_(std::exchange(nextSide, -nextSide)) { touches().down(1, at()); }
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
        return {320 + side_ * way / 2, 480 + side_ * way};
    }
    static inline float nextSide = 1;
    float side_;
    int step_ = 0;
};

void aSecondUnderAFinger() {
    Finger finger;
    for (int i = 0; i < framesASecond; ++i) finger.drag();
    finger.lift();
}

}  // namespace

int main() {
    SteppedGame game;
    server = &game.server;
    server->asked = answer;
    pb::SseUserData lord;
    lord.set_level(10);
    server->send(lord);
    server->send(armies({{0, 10}, {299, 40}, {2, 290}, {290, 299}}));
    Ui->toWorld();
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

    game.takeGift();
    printRatio("a second of the resting map with one army : one of dragging", 0.3, aSecond,
               aSecondUnderAFinger, sendArmy, sendArmy);
}
