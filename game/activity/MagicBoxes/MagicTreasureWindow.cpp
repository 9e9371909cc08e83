/*
 * Holds two windows over one model: the first sells boxes for gems, the second gives offers for
 * magic points. A purchase runs from the button through askToPay() to the model's buy(), and the
 * signal of its answer opens a chest with the prize. Both windows read their totals from the model
 * at each redraw, so neither has to tell the other what it spent or won.
 */
#include "game/activity/MagicBoxes/MagicTreasureWindow.h"

#include <string>
#include <utility>
#include <vector>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "game/activity/ActivityData.h"
#include "game/activity/MagicBoxes/MagicTreasureModel.h"
#include "game/reward/OpenedChest.h"
#include "state/VipData.h"
#include "ui/Player.h"
#include "ui/Price.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* buyButton = "TextButton";

}  // namespace

MagicTreasureWindow::MagicTreasureWindow()
    : DrawWindow(*MagicTreasureModel, phrase("KV_MAGIC_TITLE"), "huodong_mofabaoxiang") {
    std::vector<Reward> contents;
    // Only the first reward of a row is shown, and front() needs the row to have one.
    for (const Row row : MagicTreasureModel->boxContents()) contents.push_back(rewardsOf(row).front());
    showRewards(view("listPanel"), contents, "Label");
    showTimeLeft(view("topPanel"), "lblPrice_Clone", ActivityData->endOf(ActivityId::MagicBoxes));
    showPrice(view(buyButton), Price{Currency::Gem, GameDataActivity::maigcboxbuygemcost});
    // boxesLeft() depends on the VIP level, which can rise while the model of the boxes stays the
    // same.
    watch(VipData->changed, [this] { refresh(); });
    onSafeClick("TextButton_duihuan", [] { open<ExRewardWindow>(); });
    onClick(buyButton, [this] { buy(); });
    // The answer names the row that was in the box and the magic points that came with it. The
    // chest shows both, and its callback tells the draw window that the show is over.
    onDrawn(MagicTreasureModel->bought, [this](const pb::SseActivityVipMagicBoxBuy& bought) {
        open<OpenedChest>(
            rewardsOf(DBCManager->get("MagicBox", bought.rewardid())), nullptr,
            whileOpen([this] { endShow(); }),
            OpenedChest::Words{phrase("KV_MAGIC_BUY_OK"), phrase("KV_MAGIC_VAL_ADD", bought.magic())});
    });
}

void MagicTreasureWindow::refresh() {
    const int left = MagicTreasureModel->boxesLeft();
    text("topPanel/Label_Clone", whole(MagicTreasureModel->magicPoints()));
    text("lblTip", "VIP " + std::to_string(VipData->level()));
    text("lblTip_123", std::to_string(left));
    // A box must be left and the draw window must allow another draw; either alone isn't enough.
    enable(buyButton, left > 0 && canDraw());
}

void MagicTreasureWindow::buy() {
    // The same constant is drawn on the button, named in the question and charged, so the three
    // can't differ.
    constexpr int price = GameDataActivity::maigcboxbuygemcost;
    askToPay(*this, {"KV_MAGIC_PAY", price}, {Currency::Gem, price},
             {.ok = [] { MagicTreasureModel->buy(); }});
}

// This is a plain Dialog, so it sets up its own watch on the model. The last call fills it for the
// first time, before anything has changed.
ExRewardWindow::ExRewardWindow() : Dialog("huodong_jiangliduihuan", {.layer = Layer::Upper}) {
    closeWith("close");
    watch(*MagicTreasureModel, [this] { refresh(); });
    refresh();
}

void ExRewardWindow::refresh() {
    const std::vector<Row> offers = MagicTreasureModel->magicOffers();
    const int magic = MagicTreasureModel->magicPoints();
    text("magic", phrase("KV_MAGIC_COUNT", magic));
    // The layout has Panel1 to Panel3. With two offers the third panel is hidden, and the continue
    // keeps offers[2] from being read.
    for (size_t i = 0; i < 3; ++i) {
        const std::string panel = "Panel" + std::to_string(i + 1);
        show(panel, i < offers.size());
        if (i >= offers.size()) continue;
        const int price = offers[i].integer("MagicCost");
        // A price of 20 can be paid with exactly 20 points. The row is copied into the click
        // handler, because the vector is gone by the time of the click.
        showOffer(view(panel), rewardsOf(offers[i]).front(), phrase("KV_MAGIC_COUNT", price),
                  price <= magic && MagicTreasureModel->orders.free(),
                  [offer = offers[i]] { MagicTreasureModel->exchange(offer); });
    }
}

const NamedWindow named("MagicTreasureWindow", opens<MagicTreasureWindow>);

}  // namespace korvalt
