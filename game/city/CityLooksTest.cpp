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
    // Ids 2 to 9 are at level 0 in the young city and at levels 5 to 12 in the grown one, where
    // the academy, number 7, shows level 10.
    for (int id = 2; id <= 9; ++id) young[id] = 0, grown[id] = id + 3;
    for (int id = 201; id <= 212; ++id) grown[id] = id % 5 + 1;
    for (int id = 101; id <= 103; ++id) grown[id] = id % 5 + 1;
    // Overrides the levels from the loops. Number 204 is among the works too, so the pictures show
    // a building going up from nothing, while 103 stays at level 0 with no work.
    grown[204] = grown[103] = 0;
    const std::vector<int> works{1, 204};

    tellStores(90'000);
    tell(young);
    picture(
        "new",
        "locked Mint … level 1 Castle locked Academy locked Forge Barracks can_grow locked Second Barracks");
    tell(grown, works);
    picture("grown",
            "100% work 01:00 level 14 Castle level 10 Academy level 9 Forge can_grow level 6 Barracks … 2/3");
    pilot.drag("CityScene", {-200, 350});
    picture("south");
    Ui->toResource();
    pilot.wait(0.5f);
    picture(
        "fields",
        "level 4 Quarry can_grow 0% work 00:56 Quarry level 1 Quarry … level 3 Farm can_grow Farm can_grow");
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
