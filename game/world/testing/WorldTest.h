#pragma once

#include <google/protobuf/text_format.h>

#include <algorithm>
#include <string>

#include "game/main/MainScreen.h"
#include "game/testing/LordTest.h"
#include "game/world/CityWorld.h"
#include "game/world/Tiles.h"
#include "state/CollectData.h"
#include "ui/AlertMsg.h"

namespace korvalt {

// A lord whose city lies at (40, 12) and who looks at the world map. The test tells what stands on the map.
class WorldTest : public LordTest {
protected:
    static constexpr Tile home{40, 12};

    explicit WorldTest(engine::StageSettings settings = {}) : LordTest(settings) {
        Config->setUid("7");
        enter();
        lord.mutable_march()->set_x(home.x);
        lord.mutable_march()->set_y(home.y);
        tell();
        Ui->toWorld();
    }

    CityWorld& world() { return *CityWorld::getWorld(); }
    int questions() const { return static_cast<int>(asked("SceLoadBattleField")); }
    // Answers the latest question, or an older one, with entries such as "x: 40 y: 12 type: CITY".
    void tellLand(const std::vector<std::string>& entries, int questionsAgo = 0) {
        pb::SseBattleField land;
        for (const std::string& entry : entries)
            EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(entry, land.add_grid())) << entry;
        land.set_queryindex(questions() - questionsAgo);
        server.send(land);
    }
    // The entries of an object that takes up four tiles.
    static std::vector<std::string> large(Tile place, const std::string& what) {
        std::vector<std::string> quarters;
        for (int quarter = 1; quarter <= 4; ++quarter)
            quarters.push_back("x: " + std::to_string(place.x + (quarter + 1) % 2) +
                               " y: " + std::to_string(place.y + quarter / 3) +
                               " resPartialIndex: " + std::to_string(quarter) + " " + what);
        return quarters;
    }
    engine::Vec2 pointOf(Tile tile) { return middleOf(tile) - world().camera(); }
};

}  // namespace korvalt
