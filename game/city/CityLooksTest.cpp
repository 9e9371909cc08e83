// Takes pictures of the city as new and old players see it: build/pictures/city_*.png.
#include "engine/Stage.h"
#include "game/city/testing/CityTest.h"

namespace korvalt {
namespace {

class CityLooksTest : public OnAllScreens<CityTest> {
protected:
    CityLooksTest() : OnAllScreens("city") {}
};

TEST_P(CityLooksTest, Shows) {
    std::map<int, int> young{{1, 1}}, grown{{1, 14}};
    for (int id = 2; id <= 9; ++id) young[id] = 0, grown[id] = id + 3;
    for (int id = 201; id <= 212; ++id) grown[id] = id % 5 + 1;
    for (int id = 101; id <= 103; ++id) grown[id] = id % 5 + 1;
    grown[204] = grown[103] = 0;
    const std::vector<int> works{1, 204};

    tellStores(90'000);
    tell(young);
    picture("new");
    tell(grown, works);
    picture("grown");
    pilot.drag("CityScene", {-200, 350});
    picture("south");
    Ui->toResource();
    pilot.wait(0.5f);
    picture("fields");
    pilot.drag("CityResource", {250, 0});
    pilot.drag("CityResource", {150, 0});
    picture("farms");
    pilot.pinch("CityResource", 0.2f);
    pilot.wait(0.5f);
    picture("far");
}

INSTANTIATE_TEST_SUITE_P(Screens, CityLooksTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
