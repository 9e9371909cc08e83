/*
 * Checks in turn what stands against a fight: a closed arena, no challenges left, then the wait.
 * The army window opens when none of these holds.
 */
#include "game/challenge/ArenaFight.h"

#include "game/challenge/PvpData.h"
#include "game/march/Army2War.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {

void fightInArena(const View& window, const std::string& rival, int revenge) {
    // Without a rival nothing happens, not even a message.
    if (rival.empty()) return;
    if (ArenaModel::isClosed()) {
        AlertMsg->showDialog("ERROR_25004");
    } else if (PvpData->challenges() == 0) {
        AlertMsg->showFloatMsg(phrase("ERROR_25001"));
    } else if (!PvpData->mayFight()) {
        const auto price = [] { return PvpData->waitPrice(); };
        // The question stands while the wait lasts, at a price worked out anew.
        askForGems(window, {"KV_PVP_CLEAR_TIME1", price}, price,
                   {.ok = [] { PvpData->endWait(); }, .stands = [] { return !PvpData->mayFight(); }});
    } else {
        Army2War::create({.kind = WarTarget::Arena, .rival = rival, .revenge = revenge});
    }
}

}  // namespace korvalt
