#include "game/world/CityWorld.h"

#include "game/world/QGAlert.h"
#include "game/world/testing/WorldTest.h"

namespace korvalt {
namespace {

class CityWorldTest : public WorldTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    CityWorldTest() : WorldTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Screens, CityWorldTest, allScreens(), screenName);

TEST_P(CityWorldTest, ShowsTheLand) {
    std::vector<std::string> land{"x: 40 y: 12 type: CITY uid: '7' name: 'Ravenmoor' level: 24",
                                  "x: 42 y: 11 type: CITY uid: '8' name: 'Thornwick' level: 15",
                                  "x: 40 y: 14 type: CITY uid: '9' name: 'Elmstead' level: 6 protect: true",
                                  "x: 42 y: 13 type: RESOURCE res: 3040 uid: '7'",
                                  "x: 41 y: 9 type: RESOURCE res: 1010",
                                  "x: 38 y: 13 type: RESOURCE res: 2030",
                                  "x: 39 y: 10 type: RESOURCE res: 4035",
                                  "x: 38 y: 9 type: WORLDBOSS name: 'Giant'"};
    for (const auto& more :
         {large({38, 15}, "type: LANDSCAPE res: 1"), large({41, 15}, "type: RESOURCE res: 5035"),
          large({38, 11}, "type: LANDSCAPE res: 2")})
        land.insert(land.end(), more.begin(), more.end());
    tellLand(land);
    pilot.wait(3);
    pilot.picture("world_" + std::to_string(GetParam().width));
}

TEST_P(CityWorldTest, Popups) {
    if (GetParam().width == 720) LanguageManager->changeLang("zh-CN");
    tellLand({"x: 40 y: 12 type: CITY uid: '7' name: 'Ravenmoor' level: 24",
              "x: 41 y: 14 type: CITY uid: '8' name: 'Thornwick' level: 15 protect: true",
              "x: 39 y: 11 type: RESOURCE res: 4035"});
    const auto shot = [&](Tile tile, const std::string& name) {
        pilot.wait(1.1f);
        pilot.tap(pointOf(tile));
        if (name == "enemy") {
            pb::SseBattleGrid lord;
            lord.set_x(tile.x);
            lord.set_y(tile.y);
            lord.set_username("Thornwick");
            lord.set_userlevel(15);
            lord.set_userpower(1234567);
            lord.set_protect(true);
            lord.set_userunionname("Thorn Pact");
            server.send(lord);
        }
        pilot.wait(1);
        pilot.picture("tile_" + name + "_" + std::to_string(GetParam().width));
        pilot.tap("Button_guanbix");
    };
    shot({40, 12}, "own");
    shot({41, 14}, "enemy");
    shot({39, 11}, "point");
    shot({41, 12}, "free");
    open<QGAlert>([] {});
    pilot.wait(1);
    pilot.picture("tile_horn_" + std::to_string(GetParam().width));
}

}  // namespace
}  // namespace korvalt
