/*
 * Shows the giant's strength along with the player's score and rank, all read from SaveHeroModel,
 * and leads to a raid on his tile. The watch reports later changes, so the constructor fills the
 * dialog once itself.
 */
#include "game/world/worldBoss.h"

#include <string>

#include "base/Format.h"
#include "game/activity/GiantHunt/SaveHeroModel.h"
#include "game/world/Raid.h"
#include "game/world/TilePopup.h"

namespace korvalt {

worldBoss::worldBoss() : Dialog("yingling_tanchuang", {.motion = Motion::None}) {
    closeWith("guanbi");
    onSafeClick("gongji", [this] {
        const Tile tile = SaveHeroModel->boss().tile;
        close();
        raid({.tile = tile, .isBoss = true});
    });
    watch(SaveHeroModel->changed, [this] { refresh(); });
    refresh();
}

void worldBoss::refresh() {
    const auto& [row, hp, tile] = SaveHeroModel->boss();
    text("name", placeName(row));
    text("zuobiao", coordinate(tile));
    text("guize", phrase("WB_Spirit_maprule", row.integer("StarPoint0"), row.integer("StarPoint1"),
                         row.integer("StarPoint2")));
    const int most = row.integer("Hp");
    text("xueliang", outOf(hp, most));
    // Without a known maximum the bar stays empty instead of dividing by zero. 300 of 1200 gives
    // 0.25.
    progress("xuetiao", most > 0 ? static_cast<double>(hp) / most : 0);
    text("jifen", whole(SaveHeroModel->selfScore()));
    const int rank = SaveHeroModel->selfRank();
    // Ranks start at 1; anything lower is shown as a dash.
    text("paiming", rank > 0 ? std::to_string(rank) : "-");
}

}  // namespace korvalt
