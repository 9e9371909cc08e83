// Measures what the city costs: a frame while everybody works, and a second while nothing happens; also a
// second of a window above it that only counts down.
#include <cstdio>

#include "base/ServerTimeData.h"
#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "bench/SteppedGame.h"
#include "engine/Touches.h"
#include "game/army/CampWindow.h"
#include "game/city/CityScene.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"

namespace {

using namespace korvalt;

constexpr int framesASecond = 60;

// Nine buildings, whose ids equal their types. With `works` there are ten jobs, as Pata gets one
// without being among the nine; otherwise the list of jobs stays empty.
pb::SseCity city(bool works) {
    pb::SseCity city;
    for (int type = 1; type <= 9; ++type) {
        auto& building = *city.add_construction();
        building.set_id(type);
        building.set_type(static_cast<pb::SseCity::Type>(type));
        building.set_level(15);
    }
    city.set_buildnum(10);
    if (works)
        for (int id : {1, 2, 3, 4, 5, 6, 7, 8, 9, static_cast<int>(Building::Pata)}) {
            auto& work = *city.add_action();
            work.set_id(id);
            // More than 27 hours ahead, so that no job ends during the measurement.
            work.set_time(static_cast<int>(ServerTimeData->serverNowTimeS()) + 100'000);
        }
    return city;
}

// A single order for 40 soldiers, which also ends far ahead, so its countdown keeps running.
pb::SseSoilder training() {
    pb::SseSoilder army;
    auto& order = *army.mutable_barrack1()->add_call();
    order.set_id(1);
    order.set_time(static_cast<int>(ServerTimeData->serverNowTimeS()) + 100'000);
    order.mutable_soilder()->set_index(10003);
    order.mutable_soilder()->set_num(40);
    return army;
}

// Half a second of frames, for a window that has just been opened or closed.
void windowMoves() {
    for (int i = 0; i < framesASecond / 2; ++i) frame();
}

// A finger drags the city away and back.
void aSecondUnderAFinger() {
    engine::Touches& touches = engine::stage().touches();
    constexpr engine::Vec2 start{320, 300};
    touches.down(1, start);
    for (int i = 1; i <= framesASecond; ++i) {
        // The distance grows by 8 a frame and shrinks again: 8 at the first, 240 at the 30th, 232
        // at the 31st and 0 at the 60th. The finger thus lifts where it came down, and each run
        // starts alike.
        const float way = static_cast<float>(i <= framesASecond / 2 ? i : framesASecond - i) * 8;
        touches.move(1, start + engine::Vec2{way, way});
        frame();
    }
    touches.up(1, start);
}

}  // namespace

int main() {
    SteppedGame game;

    pb::SseUserData lord;
    lord.set_level(20);
    game.server.send(lord);
    game.server.send(city(true));
    // Let the city take in what the server sent before its frame is recorded. The plain side
    // repeats that one frame, while the other side also pays for two steps of the game.
    aSecond();
    const Recording recording;
    std::printf("%zu quads in %zu batches\n", recording.quads(), recording.batches());
    printRatio(
        "a frame of the city while all ten buildings work : its quads", 1.3, [] { frame(2); },
        [&] { recording.draw(); });

    // From here on nobody works in the city, and only the training queue counts down.
    game.server.send(city(false));
    game.server.send(training());
    printRatio(
        "a second of the training queue : one of the stirring city", 0.2, aSecond, aSecond,
        [] {
            open<CampWindow>({.tab = 3, .building = idOf(Building::Barrack)});
            windowMoves();
        },
        [] {
            // The second side needs the bare city, so the window of the first has to go before
            // each of its turns.
            DialogManager->closeAll(true);
            windowMoves();
        });

    // What still moves by itself is stopped here: the light around the gift, the repeated
    // stirring, the clouds and the ten buildings. Anything left moving would make the still city
    // draw again, and the ratio would rise.
    game.takeGift();
    CityScene& scene = *CityScene::getCityScene();
    scene.endEvery("stir");
    scene.find("clouds")->remove();
    for (const Building type :
         {Building::Castle, Building::MFactory, Building::Barrack, Building::Barrack2, Building::Union,
          Building::Forge, Building::Academy, Building::Depot, Building::Depot2, Building::Pata})
        scene.building(type).stir(false);
    // Gives movements that have already begun a second to end, outside the measurement.
    aSecond();
    printRatio("a second of the still city : one in which a finger drags it", 0.1, aSecond,
               aSecondUnderAFinger);
}
