/*
 * Lists the best fighters of the arena and opens the profile of the one whose look button is
 * tapped. The window keeps no ranking of its own: it asks for one when opened and after each
 * change in the player's standing, and refills the list from PvpData whenever othersChanged fires.
 */
#include "game/challenge/PvpRankWindow.h"

#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/challenge/RankInfoWindow.h"
#include "ui/EffectFactory.h"
#include "ui/Quality.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

void showFighter(const ListRow& row, const Fighter& fighter) {
    // Place 2 shows only the medal "rank2" and leaves tf_rank empty; place 4 hides all three
    // medals and writes "4".
    for (int medal = 1; medal <= 3; ++medal) row.show("rank" + std::to_string(medal), fighter.place == medal);
    row.text("tf_rank", fighter.place > 3 ? std::to_string(fighter.place) : "");
    row.text("tf_name", fighter.name);
    row.text("tf_score", phrase("KV_RANK_SCORE", fighter.score));
    row.icon("hero_icon", fighter.portrait());
    row.get("icon_quality").setTint(engine::stage().theme().colors[generalColor(fighter.quality())]);
    row.effect("hero_icon", Effect::Glow, fighter.quality() == "SS");
    // The tap may come after the ranking has been replaced, so it holds a copy of the uid.
    row.onSafeClick("btn_look", [uid = fighter.uid] { open<RankInfoWindow>(uid); });
}

}  // namespace

PvpRankWindow::PvpRankWindow() : BaseWindow(WindowTabs{}, phrase("KV_PVP_RANK_TITLE")) {
    watch(PvpData->othersChanged, [this] { refresh(); });
    watch(PvpData->changed, [] { PvpData->askForRanking(); });  // the player may have fought
}

void PvpRankWindow::initPage(View page, int) {
    best_ = {page.fillWith("pvp_rank_ui").view("ScrollView"), "pvp_rank_item"};
    best_.tells(PvpData->rankingAsked, [] { PvpData->askForRanking(); });
    refresh();
}

void PvpRankWindow::openedCallback() { PvpData->askForRanking(); }

void PvpRankWindow::refresh() { best_.show(PvpData->ranking(), showFighter); }

const NamedWindow named("PvpRankWindow", opens<PvpRankWindow>);

}  // namespace korvalt
