#include "game/city/CityResource.h"

#include "game/testing/GameTest.h"
#include "protocol/city.pb.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

pb::SseCity city(int castle, std::vector<int> fields) {
    pb::SseCity city;
    auto& building = *city.add_construction();
    building.set_id(1);
    building.set_type(pb::SseCity::Castle);
    building.set_level(castle);
    int i = 0;
    for (int id : fields) {
        auto& building = *city.add_construction();
        building.set_id(id);
        building.set_type(id < 200 ? pb::SseCity::Farm : static_cast<pb::SseCity::Type>(201 + i % 3));
        building.set_level(i++ % 4);
        if (building.level() == 0) {
            city.add_action()->set_id(id);
            city.mutable_action(city.action_size() - 1)->set_time(ServerTimeData->serverNowTimeS() + 10 + i);
        }
    }
    city.set_buildnum(2);
    return city;
}

class CityResourceTest : public GameTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    CityResourceTest() : GameTest(GetParam()) {}
    void picture(std::string name) {
        pilot.picture("fields_" + name + "_" + std::to_string(GetParam().width));
    }
};

TEST_P(CityResourceTest, Shows) {
    auto& scene = (*Layers)[Layer::Bottom].make<CityResource>();
    server.send(city(1, {}));
    pilot.wait(1);
    picture("new");
    std::vector<int> fields;
    for (int id = 201; id < 227; ++id) fields.push_back(id);
    for (int id = 101; id < 105; ++id) fields.push_back(id);
    server.send(city(30, fields));
    pilot.wait(1);
    picture("grown");
    pilot.drag(&scene, {300, -300});
    pilot.wait(1);
    picture("up");
    pilot.drag(&scene, {300, 600});
    pilot.wait(1);
    picture("down");
    pilot.pinch(&scene, .2);
    pilot.wait(1);
    picture("small");
}

INSTANTIATE_TEST_SUITE_P(Screens, CityResourceTest,
                         testing::Values(engine::StageSettings{.width = 640, .height = 960},
                                         engine::StageSettings{.width = 720, .height = 1600},
                                         engine::StageSettings{.width = 1536, .height = 2048}));

}  // namespace
}  // namespace korvalt
