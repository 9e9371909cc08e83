#include "server/rules/Affairs.h"

#include <algorithm>

#include "server/Tables.h"

namespace korvalt::server {

void countDeed(Player& player, Deed deed, int times) {
    pb::SseMission& tasks = *player.mutable_mission();
    if (tasks.curaffairid() % 100 != static_cast<int>(deed)) return;
    const int needed = tables().get("DailyAffairs", tasks.curaffairid()).integer("Num");
    tasks.set_curaffairprogress(std::min(needed, tasks.curaffairprogress() + times));
}

}  // namespace korvalt::server
