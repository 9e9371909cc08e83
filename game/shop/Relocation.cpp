/*
 * Checks whether the city may move and asks the player before WorldData is told to move it.
 */
#include "game/shop/Relocation.h"

#include <algorithm>

#include "state/BattleData.h"
#include "ui/AlertMsg.h"

namespace korvalt {

// True as well when there are no marches; the entry for the defence doesn't count as an army.
bool mayRelocate() {
    return std::ranges::all_of(BattleData->marches(),
                               [](const auto& march) { return march.first == BattleModel::defenceId; });
}

void offerRelocation(Tile tile) {
    AlertMsg->showDialog({"KV_Relocate_Confirm", tile.x, tile.y},
                         {.ok = [tile] { WorldData->relocate(tile); },
                          .stands = [tile] { return mayRelocate() && !WorldData->at(tile); }});
}

void Relocate() {
    if (!mayRelocate()) return void(AlertMsg->showDialog("KV_Relocate_Fail"));
    AlertMsg->showDialog("KV_Relocate", {.ok = [] { WorldData->relocate(); }, .stands = mayRelocate});
}

}  // namespace korvalt
