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

class CitySceneTest : public GameTest {};

TEST_F(CitySceneTest, Shows) {
    server.send(city(12, 9));
    pilot.wait(0.1f);
    (*Layers)[Layer::Bottom].make<CityScene>();
    pilot.wait(1);
    pilot.picture("city_grown");
}

}  // namespace
}  // namespace korvalt
