/*
 * Shows the climb with its floor, next sure prize and best prizes, and lets the player start, buy
 * or replay fights. Changes in bloodWarData drive it: most of them redraw the page and the
 * animation, while a won floor, a bought run or an arrived battle opens a window of its own.
 * Starting and buying both lead to the choice of an army, buying by way of the server's answer.
 * The summary of the run can be called for at several moments, and showEnd decides whether it may
 * open.
 */
#include "game/challenge/BloodWarWindow.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/BloodWarEndWindow.h"
#include "game/challenge/BloodWarSecondaryWindow.h"
#include "game/challenge/TowerPrizes.h"
#include "game/march/Army2War.h"
#include "state/BattleData.h"
#include "state/ToldRewards.h"
#include "state/VipData.h"
#include "state/bloodWarData.h"
#include "ui/AlertMsg.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Run = BloodWarModel::Run;

constexpr const char *startButton = "TexButton_free", *buyButton = "Button_baoshi";
// A sure prize comes on every tenth floor. The page has slot1 to slot5 for prizes, and the rest
// are seen through "more".
constexpr int surePrizeEvery = 10, slots = 5;

void dispatchArmy() { Army2War::create({.kind = WarTarget::Tower}); }

// Whether the player can't have another run today, not even for gems.
bool isOver() { return bloodWarData->runsToday() >= BloodWarModel::mostRuns(); }
// Exactly one of the two buttons is shown. With no runs left it is the start button, so that a tap
// can explain why. This isOver is about today's runs, while bloodWarData->isOver() is about the
// run itself.
bool canBuy() { return !bloodWarData->isFree() && !isOver(); }

}  // namespace

BloodWarWindow::BloodWarWindow()
    : BaseWindow("biaoti_0", phrase("KV_bloodWar_highTitle_2")),
      page_(view("Panel_neirong").fillWith("pata_huodong")) {
    page_.onSafeClick("rules", [] {
        AlertMsg->showExplanation(phrase("KV_bloodWar_secondPrompt_msg"),
                                  phrase("KV_bloodWar_secondPrompt_title"));
    });
    page_.onSafeClick("records", [] { open<BloodWarSecondaryWindow>(); });
    page_.onSafeClick("more", [] {
        open<TowerPrizes>(phrase("KV_bloodWar_reward_title"), toldRewards(bloodWarData->rewards()));
    });
    page_.onSafeClick(startButton, [this] { start(); });
    page_.onSafeClick(buyButton, [this] { buy(); });

    // Needs the filled page, in which it finds its panel.
    animation_.emplace(page_.view("pataPanel"));
    watch(bloodWarData->changed, [this] {
        refresh();
        animation_->refresh();
    });
    // These change whether the buttons can be used, but not the floor or the prizes, so the page
    // isn't drawn again.
    watch({bloodWarData->orders.changed, BattleData->orders.changed, VipData->changed},
          [this] { showButtons(); });
    watch(bloodWarData->won, [] {
        // Closes the notice of the floor before, so two never lie on each other. During a replay
        // none is opened.
        DialogManager->close<FloorWon>();
        if (!DialogManager->find<SceneBattle>()) open<FloorWon>();
    });
    watch(bloodWarData->finished, [this] { showEnd(); });
    watch(bloodWarData->bought, dispatchArmy);
    watch(bloodWarData->battleCame,
          [](const pb::PB_BattleProfile& battle, int tier) { playBattle(battle, {.towerLevel = tier}); });
    // Another chance for a summary that had to wait, for example for the end of a replay.
    hold(Config->dispather.watch(updateFightInformation, [this] { showEnd(); }));
    refresh();
}

void BloodWarWindow::refresh() {
    const int tier = bloodWarData->run().currentlevel();
    page_.text("topPanel/tier",
               tier > 0 ? phrase("KV_bloodWar_tierNumText", tier) : phrase("KV_TOWER_NOT_YET"));
    showSurePrize();
    showPrizes();
    showButtons();
}

void BloodWarWindow::showSurePrize() const {
    // The next multiple of ten above the current floor, by whole division: 0 and 9 give 10, while
    // 10 already gives 20.
    const int tier = (bloodWarData->run().currentlevel() / surePrizeEvery + 1) * surePrizeEvery;
    const Row floor = DBCManager->get("EndlessTower", tier);
    page_.show("sure", bool(floor));
    // Above the last floor in the table there is no prize to promise, so the panel stays hidden.
    if (!floor) return;
    constexpr const char* pictures[] = {"Equipment_null", "Equipment_normal_icon_lv",
                                        "Equipment_normal_icon_lan", "Equipment_normal_icon_zi",
                                        "Equipment_normal_icon_cheng"};
    // Serves as an index into the five pictures, so it must lie between 0 and 4. At 0 the empty
    // picture and an error phrase are shown.
    const int quality = sureQuality(floor);
    const View sure = page_.view("sure");
    sure.icon("icon", IconsConfig::equipment(pictures[quality]));
    sure.text("quality", quality > 0 ? phrase("KV_bloodWar_getQualityEquir",
                                              phrase("KV_bloodWar_equirWeight_" + std::to_string(quality)))
                                     : phrase("KV_TABLE_IS_BAD"));
    sure.text("tier", phrase("KV_bloodWar_tenTierGetEquir", tier));
}

void BloodWarWindow::showPrizes() const {
    const auto prizes = toldRewards(bloodWarData->rewards());
    for (int i = 0; i < slots; ++i) {
        const std::string slot = "slot" + std::to_string(i + 1);
        // With three prizes, slot1 to slot3 are filled and the other two are hidden without
        // reading past the end.
        const bool filled = i < static_cast<int>(prizes.size());
        page_.show(slot, filled);
        if (filled) showReward(page_, slot, prizes[static_cast<size_t>(i)]);
    }
    page_.show("none", prizes.empty());
    page_.show("more", !prizes.empty());
}

void BloodWarWindow::showButtons() const {
    // No new run while one is going on, or while an order to the tower or for a battle is still
    // open.
    const bool free = !bloodWarData->isRunning() && bloodWarData->orders.free() && BattleData->orders.free();
    page_.show(startButton, !canBuy());
    page_.show(buyButton, canBuy());
    page_.enable(startButton, free);
    // When it is grey, a tap still tells the player why no run can begin.
    page_.get(startButton).setBright(free && !isOver());
    page_.enable(buyButton, free);
    showPrice(page_.view(buyButton), Price{Currency::Gem, static_cast<double>(bloodWarData->price())});
}

void BloodWarWindow::start() const {
    // The start button stays in place when today's runs are used up, so this case does occur.
    if (isOver())
        AlertMsg->showDialog("KV_bloodWar_WarNumLimit");
    else
        dispatchArmy();
}

void BloodWarWindow::buy() const {
    // The VIP level is checked before the price, so a player below it isn't asked to pay for a run
    // he can't have.
    if (const int vip = bloodWarData->neededVip(); vip > VipData->level())
        return offerGems({"KV_bloodWar_end_chargerVipPrompt", vip});
    // Kept from the moment of asking. If the price changes or a run can't be bought any more, the
    // question no longer stands.
    const double price = bloodWarData->price();
    askToPay(*this, {"KV_bloodWar_end_chargerGemPrompt", price}, {Currency::Gem, price},
             {.ok = [] { bloodWarData->buyRun(); },
              .stands = [price] { return canBuy() && bloodWarData->price() == price; }});
}

void BloodWarWindow::preCloseCallback() {
    DialogManager->close<BloodWarSecondaryWindow>();
    DialogManager->close<TowerPrizes>();
    DialogManager->close<FloorWon>();
    if (Dialog* rules = AlertMsg->openExplanation()) rules->close();
}

void BloodWarWindow::showEnd() {
    // A window that is still opening gets its turn through openedCallback, and a replay must not
    // be covered. Once the player has left the run, it doesn't count as over here.
    if (!isFullOpened() || !bloodWarData->isOver() || DialogManager->find<SceneBattle>()) return;
    if (DialogManager->find<BloodWarEndWindow>()) return;
    // The summary calls this from its exit. Closing the tower also closes the windows opened from
    // it, through preCloseCallback.
    open<BloodWarEndWindow>(whileOpen([this] { close(); }));
}

// Opens the tower by name whatever the state of the run, unlike enterTower.
const NamedWindow named("bloodWarWindow", opens<BloodWarWindow>);

}  // namespace korvalt
