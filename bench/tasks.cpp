// Measures what it costs to check the open missions after all that the server says.
#include "base/DBCManager.h"
#include "bench/Game.h"
#include "bench/Ratio.h"
#include "host/Clock.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/player.pb.h"

namespace {

using namespace korvalt;

constexpr int messages = 10'000, openMissions = 40;

Game* game;

void open(int missions) {
    pb::SseMission told;
    const Table& all = DBCManager->getAll("GrowMission");
    const size_t between = all.size() / openMissions;
    for (int i = 0; i < missions; ++i) told.add_mission(all[static_cast<size_t>(i) * between].integer("Id"));
    game->server.send(told);
    engine::stage().step();
    engine::stage().step();
}

// All of it comes in one step.
void hearABurst() {
    pb::SseCityUpdate city;
    pb::SseSoilderUpdate army;
    pb::SseUserData lord;
    for (int i = 0; i < messages / 4; ++i) {
        auto& building = *city.add_constructionupdate();
        building.set_id(1 + i % 10);
        building.set_type(static_cast<pb::SseCity::Type>(building.id()));
        building.set_level(15);  // one that rises is celebrated, which takes longer than all the rest
        game->server.send(city);
        city.Clear();
        auto& soldiers = *army.add_called();
        soldiers.set_index(10001);
        soldiers.set_num(i + 1);
        game->server.send(army);
        army.Clear();
        lord.set_level(10);
        lord.set_gem(i);
        game->server.send(lord);
        game->server.send(pb::SseResource());
    }
    engine::stage().step();
    engine::stage().step();
}

}  // namespace

int main() {
    const host::ManualClock still;  // or else the connection would count as lost
    Game shown;
    game = &shown;
    printRatio(
        "a burst of messages with forty open missions : with none", 1.2, hearABurst, hearABurst,
        [] { open(openMissions); }, [] { open(0); });
}
