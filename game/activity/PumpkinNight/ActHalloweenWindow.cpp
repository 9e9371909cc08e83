/*
 * Shows the night's window and starts its fights. What it displays comes from ActHalloweenData's
 * state and from the pumpkins in StorageData, and refresh() writes both into the window again when
 * the storage changes. A click on a fight leads to Army2War with a fight point, and the answer
 * comes back through ActHalloweenData. The reminder hangs on the end of a battle, so it needs this
 * window to be open.
 */
#include <random>
#include <string>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/PumpkinNight/ActHalloweenData.h"
#include "game/activity/PumpkinNight/PumpkinPieces.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/march/Army2War.h"
#include "state/StorageData.h"
#include "ui/Player.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using namespace GameDataHalloween;

constexpr const char *freeFight = "Panel1/fight", *paidFight = "Panel2/fight";

std::string pictureOf(int item) { return IconsConfig::prop(DBCManager->get("Prop", item).text("Icon")); }

void fight(int point) { Army2War::create({.kind = WarTarget::Halloween, .fightPoint = point}); }

// The free fights are taken in order: after 2 of them ghostcnt is 2, so the next one is at
// firstfreefight + 2.
void fightFree() { fight(firstfreefight + ActHalloweenData->state().ghostcnt()); }

void fightForGems(const View& window) {
    if (!checkVipLevel(paidlevel)) return;
    // The price follows from the paid fights so far, as they stand at the click. In the test, 10
    // of them make the next one cost 200.
    const int price = fightcost(ActHalloweenData->state().evilcnt());
    askToPay(window, {"KV_Hallow_Fight", price}, {Currency::Gem, static_cast<double>(price)}, {.ok = [] {
                 // Static, so it is seeded once and later fights go on with the same sequence.
                 static std::mt19937 random{std::random_device()()};
                 // Both ends belong to the range, so lastpaidfight can be drawn too.
                 fight(std::uniform_int_distribution(firstpaidfight, lastpaidfight)(random));
             }});
}

void showRecipe(const View& row, const Recipe& recipe) {
    showPumpkinPiece(row, recipe.equipment);
    row.icon("item", pictureOf(recipe.item));
    row.text("number", outOf(StorageData->count(recipe.item), recipe.number));
    row.flow("needed", 6);
}

// Reminds the player when he has just enough pumpkins for something, but not again when he has more.
void remindOfBag() {
    const Recipe* ready = nullptr;
    // The count must be equal, not just sufficient: with a recipe of 3, 3 pumpkins remind and 4
    // don't. If several recipes match, the last one wins, so the helmet goes before the lantern.
    for (const Recipe& recipe : recipes)
        if (StorageData->count(recipe.item) == recipe.number) ready = &recipe;
    if (ready) open<PumpkinHint>(*ready);
}

// The night of pumpkins: the player fights for them here, and sees what can be made of them. While this
// window is open, he is reminded after each battle if he has enough for something.
class ActHalloweenWindow : public ActivityWindow {
public:
    ActHalloweenWindow();

private:
    void refresh() override;
};

}  // namespace

ActHalloweenWindow::ActHalloweenWindow() : ActivityWindow(*ActHalloweenData, "huodong_wanshengjie") {
    ActHalloweenData->markSeen();
    showTimeLeft(view("topPanel"), "time", ActivityData->endOf(ActivityId::PumpkinNight));
    onClick("rules", [] { AlertMsg->showExplanation(phrase("noticemessage"), phrase("Activity_name_23")); });
    icon("Panel1/icon", pictureOf(recipes[0].item));
    icon("Panel2/icon", pictureOf(recipes[1].item));
    text("lblVip", phrase("KV_Guoqing_vip", paidlevel));
    onSafeClick(freeFight, fightFree);
    onSafeClick(paidFight, [this] { fightForGems(*this); });
    watch(StorageData->changed, [this] { refresh(); });
    watch(battleAccounted, remindOfBag);
}

void ActHalloweenWindow::refresh() {
    const auto& fights = ActHalloweenData->state();
    text("lblCount", outOf(fights.ghostcnt(), freefights));
    // Before the server has told the state, the counts are merely defaults, so isTold() keeps both
    // buttons off until then.
    enable(freeFight, ActHalloweenData->isTold() && fights.ghostcnt() < freefights);
    showPrice(view(paidFight), Price{Currency::Gem, static_cast<double>(fightcost(fights.evilcnt()))});
    enable(paidFight, ActHalloweenData->isTold());
    // The order is turned round here: Root1 takes recipes[1], the helmet, although the fight
    // panels above begin with recipes[0].
    showRecipe(view("Root1"), recipes[1]);
    showRecipe(view("Root2"), recipes[0]);
}

const NamedWindow named("ActHalloweenWindow", opens<ActHalloweenWindow>);

}  // namespace korvalt
