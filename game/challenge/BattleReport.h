#pragma once

#include "game/challenge/PvpData.h"
#include "ui/Dialog.h"
#include "ui/List.h"

namespace korvalt {

// The player's latest fights in the arena: he watches them, and takes revenge.
class BattleReport : public Dialog {
public:
    BattleReport();

private:
    void openedCallback() override;
    void refresh();
    void showReport(const ListRow& row, const ArenaReport& report);

    List<ArenaReport> reports_{view("ScrollView"), "pvp_battle_info_item_ui"};
};

}  // namespace korvalt
