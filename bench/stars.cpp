// Measures what the star map costs to draw: the constellation in view, and one on each side.
#include <cstdio>

#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "bench/SteppedGame.h"
#include "game/challenge/CampaignData.h"
#include "game/lord/PlayerInfoWindow.h"
#include "protocol/campaign.pb.h"
#include "protocol/player.pb.h"
#include "protocol/starmap.pb.h"

namespace {

using namespace korvalt;

// The player has won all chapters, and is about to light the third constellation.
void enter(FakeServer& server) {
    pb::SseUserData lord;
    lord.set_level(40);
    server.send(lord);
    pb::SseDrama won;
    for (const Row row : DBCManager->getAll("Chapter")) {
        auto& chapter = *won.add_chapter();
        chapter.set_id(row.integer("Id"));
        for (const Row fight : fightsOf(chapter.id())) {
            auto& point = *chapter.add_fightpoint();
            point.set_id(fight.integer("Id"));
            point.set_star(3);
        }
    }
    server.send(won);
    pb::SseStarMap stars;
    stars.set_currentid(30004);
    server.send(stars);
}

}  // namespace

int main() {
    SteppedGame game;
    enter(game.server);
    open<PlayerInfoWindow>({.tab = PlayerInfoWindow::Stars});
    for (int i = 0; i < 4; ++i) aSecond();
    const Recording recording;
    std::printf("%zu quads in %zu batches\n", recording.quads(), recording.batches());
    printRatio(
        "a frame of the star map with 21 stars : its quads", 1.3, [] { frame(2); },
        [&] { recording.draw(); });
}
