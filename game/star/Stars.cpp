/*
 * Works out which star is next and whether a constellation is open, from the player's state and
 * the tables.
 */
#include "game/star/Stars.h"

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/Language.h"
#include "game/challenge/CampaignData.h"
#include "state/StarMapData.h"
#include "state/UserData.h"

namespace korvalt {

std::string Star::name() const {
    return phrase("Star_" + std::to_string(constellation)) + "-" + std::to_string(place);
}

Star nextStar() {
    const int star = StarMapData->currentStar();
    // A negative id means that all are lit. The place behind the last one is greater than any
    // star, so comparisons with it find every star lit.
    return star < 0 ? Star{Star::constellations, Star::last + 1} : Star::of(star);
}

std::string whyClosed(int constellation) {
    // The level is checked first, so its reason hides that of a chapter. A chapter of 0 asks for
    // nothing.
    if (UserData->level() < GameDataStarMap::unlocklevel)
        return phrase("KV_Star_LevelLimit", GameDataStarMap::unlocklevel);
    const int chapter =
        DBCManager->get("StarMap", Star{constellation, 1}.id()).integer("ConstellationNeedChapter");
    if (chapter == 0 || CampaignData->isChapterWon(chapter)) return {};
    return phrase("KV_Star_Limit", phrase(DBCManager->get("Chapter", chapter).text("Name")));
}

}  // namespace korvalt
