#include "game/city/CityScene.h"

#include "game/testing/GameTest.h"
#include "protocol/city.pb.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

pb::SseCity city(int castle, int others) {
    pb::SseCity city;
    for (int type = 1; type <= 10; ++type) {
        auto& building = *city.add_construction();
        building.set_id(type);
        building.set_type(static_cast<pb::SseCity::Type>(type));
        building.set_level(type == 1 ? castle : others);
    }
    city.set_buildnum(2);
    return city;
}

class CitySceneTest : public GameTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    CitySceneTest() : GameTest(GetParam()) {}
    void picture(std::string name) { pilot.picture("city_" + name + "_" + std::to_string(GetParam().width)); }
};

TEST_P(CitySceneTest, Shows) {
    auto& scene = (*Layers)[Layer::Bottom].make<CityScene>();
    pilot.wait(1);
    picture("untold");
    server.send(city(1, 0));
    pilot.wait(1);
    picture("new");
    auto grown = city(12, 9);
    for (int id = 1; id < 10; id += 2) {
        grown.add_action()->set_id(id);
        grown.mutable_action(id / 2)->set_time(ServerTimeData->serverNowTimeS() + 50 * id);
    }
    server.send(grown);
    pilot.wait(1);
    picture("grown");
    pilot.drag(&scene, {0, -300});
    pilot.wait(1);
    picture("up");
    pilot.drag(&scene, {-300, 600});
    pilot.wait(1);
    picture("down");
    pilot.pinch(&scene, 20);
    picture("pinched");
    pilot.wait(1);
    picture("zoomed");
    pilot.pinch(&scene, .2);
    pilot.wait(1);
    pilot.pinch(&scene, .2);
    pilot.wait(1);
    pilot.pinch(&scene, .2);
    pilot.wait(1);
    pilot.pinch(&scene, .2);
    pilot.wait(1);
    picture("small");
}

INSTANTIATE_TEST_SUITE_P(Screens, CitySceneTest,
                         testing::Values(engine::StageSettings{.width = 640, .height = 960},
                                         engine::StageSettings{.width = 720, .height = 1600},
                                         engine::StageSettings{.width = 1536, .height = 2048}));

}  // namespace
}  // namespace korvalt
