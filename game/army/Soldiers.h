#pragma once

#include "base/Table.h"
#include "state/SoilderData.h"
#include "ui/Dialog.h"

namespace korvalt {

// How the barracks and the forge show a kind of soldier, which is a row of "Soilder".

// Its picture and name, and a button that opens its details.
void showSoldier(const View& row, const Row& soldier);
// How strong one soldier is: attack and life, each with what the player's research, skills and stars add, and
// its skill.
void showWorth(const View& panel, const Row& soldier);

// An order that the barracks or the forge are working on, on a row "d_xunlian_duilie".
void showOrder(const View& row, const SoldierAction& order, Building place);

// The details of a kind of soldier.
class SoldierDetail : public Dialog {
public:
    explicit SoldierDetail(const Row& soldier);

    static void viewDetail(const Row& soldier);
};

}  // namespace korvalt
