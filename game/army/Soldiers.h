#pragma once

#include "base/Table.h"
#include "state/SoilderData.h"
#include "ui/Dialog.h"

namespace korvalt {

// How the barracks and the forge show a kind of soldier, which is a row of "Soilder".

// Who it is, and a page that tells more.
void showSoldier(const View& row, const Row& soldier);
// What one is worth: attack and life, each with what the player's research, skills and stars add, and its
// skill.
void showWorth(const View& panel, const Row& soldier);

// Soldiers whom the barracks or the forge are at, on a row "d_xunlian_duilie".
void showOrder(const View& row, const SoldierAction& order, Building place);

// All that there is to tell about a kind of soldier.
class SoldierDetail : public Dialog {
public:
    explicit SoldierDetail(const Row& soldier);

    static void viewDetail(const Row& soldier);
};

}  // namespace korvalt
