#pragma once

#include <map>
#include <vector>

#include "game/main/MainScreen.h"
#include "game/testing/GameTest.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "state/CityData.h"

namespace korvalt {

// A player who has just come to his city, of which the server tells next:
//     tell({{1, 5}, {Building::Barrack, 2}});
class CityTest : public GameTest {
protected:
    explicit CityTest(engine::StageSettings settings = {}) : GameTest(settings) {
        enter();
        pb::SseVip vip;
        vip.set_level(1);
        server.send(vip);
    }

    // All buildings, by id and level; the plots from 201 on hold quarries. Those in the second list are being
    // upgraded, which takes a minute.
    void tell(const std::map<int, int>& levels, const std::vector<int>& works = {}) {
        pb::SseCity city;
        city.set_buildnum(3);
        for (const auto& [id, level] : levels) *city.add_construction() = construction(id, level);
        for (const int id : works) {
            auto& work = *city.add_action();
            work.set_id(id);
            work.set_time(ServerTimeData->serverNowTimeS() + 60);
        }
        server.send(city);
        pilot.wait(1.1f);
    }
    // The player has this amount of each resource.
    void tellStores(int amount) {
        pb::SseResource stores;
        for (int type = 1; type <= 5; ++type) {
            auto& store = *stores.add_res();
            store.set_type(static_cast<pb::SseResource::Type>(type));
            store.set_base(amount);
        }
        server.send(stores);
    }
    // A single building changes.
    void tellOf(int id, int level) {
        pb::SseCityUpdate update;
        update.set_buildnum(3);
        *update.add_constructionupdate() = construction(id, level);
        server.send(update);
    }

    static pb::SseCity::Construction construction(int id, int level) {
        pb::SseCity::Construction construction;
        construction.set_id(id);
        construction.set_type(id > 200   ? pb::SseCity::Quarry
                              : id > 100 ? pb::SseCity::Farm
                                         : static_cast<pb::SseCity::Type>(id));
        construction.set_level(level);
        return construction;
    }
};

}  // namespace korvalt
