/*
 * Shows the player's standing in the arena, his waits and up to three rivals, and sends his orders
 * to PvpData. Nothing shown is stored here: taps call the model, and its signals lead back to
 * refresh(), which reads everything afresh. The arena is asked for on opening and at the start of
 * each new day. Until it has been told, refresh() stops at the notice that showAnswer() puts in
 * its place.
 */
#include "game/challenge/PvpWindow.h"

#include "base/Format.h"
#include "base/GameData.h"
#include "engine/Button.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/challenge/ArenaFight.h"
#include "game/challenge/BattleReport.h"
#include "game/challenge/PvpRankWindow.h"
#include "game/challenge/RewardWindow.h"
#include "state/Midnight.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/Price.h"
#include "ui/Quality.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr int rivalsShown = 3;
std::string rivalPanel(int number) { return "item" + std::to_string(number); }

}  // namespace

PvpWindow::PvpWindow() : BaseWindow(WindowTabs{}, phrase("KV_PVP")) {
    watch(*PvpData, [this] { refresh(); });
    watch(PvpData->arenaAsked.changed, [this] { refresh(); });
    watch(UserData->changed, [this] { refresh(); });
    // Purchases are counted by the day, so a window left open over midnight has to ask again.
    watch(newDay, [] { PvpData->look(); });
}

void PvpWindow::initPage(View page, int) {
    page.fillWith("pvp_ui");
    for (int i = 1; i <= rivalsShown; ++i) view(rivalPanel(i)).fillWith("pvp_rival");
    view(rivalPanel(1)).get<engine::Button>("btn_battle").setSkin("btn_primary");  // has the best place
    onSafeClick("btn_desc",
                [] { AlertMsg->showExplanation(phrase("KV_PVP_DESC_INFO"), phrase("KV_PVP_DESC")); });
    onSafeClick("btn_rank", [] { open<PvpRankWindow>(WindowTarget()); });
    onSafeClick("btn_reward", [] { open<RewardWindow>(); });
    onSafeClick("btn_battleInfo", [] { open<BattleReport>(); });
    onClick("btn_refresh", [] { PvpData->askForRivals(); });
    onClick("btn_buy", [this] { offerChallenge(); });
    onClick("btn_add", [this] {
        // The price is handed over as a function, not as a number, because it belongs to a wait
        // that goes on running while the question is open. For the same reason the question stands
        // only as long as there is a wait left to end.
        const auto price = [] { return PvpData->waitPrice(); };
        askForGems(*this, {"KV_PVP_CLEAR_TIME", price}, price,
                   {.ok = [] { PvpData->endWait(); }, .stands = [] { return PvpData->wait() > 0; }});
    });
    // No signal fires as the seconds run down, so the times and the buttons that depend on them
    // are brought up to date once a second.
    page.root().everySeen([this] { showTimes(); }, 1, "times");
    refresh();
}

void PvpWindow::openedCallback() { PvpData->look(); }

void PvpWindow::refresh() {
    // The signals are watched from the constructor on, so this may run before initPage() has
    // filled the page; find() guards against that.
    if (!find("arena") || !showAnswer(view("arena"), PvpData->arenaAsked.answer(), [] { PvpData->look(); }))
        return;
    loading.showWhile(!PvpData->orders.free(ArenaModel::Rivals) || PvpData->arenaAsked.isOpen());
    showStanding();
    showTimes();
    showRivals();
}

void PvpWindow::showStanding() const {
    // Place 0 means that he hasn't fought yet: "weishangbang" then takes the place of the number.
    const int place = PvpData->place();
    show("tf_rank", place > 0);
    show("weishangbang", place == 0);
    text("tf_rank", std::to_string(place));
    text("tf_score", whole(PvpData->score()));
    text("tf_scoreTitle", PvpData->title());
    placeBehind("tf_score", "tf_scoreTitle");
    text("tf_battle", shortNumber(UserData->power()));
    text("tf_gain1", std::to_string(PvpData->wins()));
    text("tf_gain2", std::to_string(PvpData->losses()));
    text("tf_gain3", std::to_string(PvpData->streak()));
    text("tf_count", phrase("KV_PVP_COUNT3", PvpData->challenges()));
}

void PvpWindow::showTimes() const {
    const int wait = PvpData->wait(), rivalsWait = PvpData->rivalsWait();
    // A running wait doesn't always forbid a fight, since the server may allow one meanwhile. The
    // time is then still shown, but in green, and btn_add is hidden because there is nothing to
    // pay for.
    const bool mayFight = PvpData->mayFight();
    show("wait", wait > 0);
    text("tf_time", durationText(wait));
    textColor("tf_time", mayFight ? "leaf700" : "rose700");
    show("btn_add", !mayFight);
    showPrice(view("btn_add"), Price{Currency::Gem, static_cast<double>(PvpData->waitPrice())});
    // Each button stays disabled while its own order is under way, so that a second tap can't pay
    // twice.
    enable("btn_add", PvpData->orders.free(ArenaModel::Wait));
    enable("btn_buy", PvpData->orders.free(ArenaModel::Challenge));
    enable("btn_refresh",
           rivalsWait == 0 && PvpData->orders.free(ArenaModel::Rivals) && !PvpData->arenaAsked.isOpen());
    text("btn_refresh",
         phrase("KV_PVP_REFRESH") + (rivalsWait > 0 ? " " + durationText(rivalsWait) : std::string()));
}

void PvpWindow::showRivals() {
    const auto& rivals = PvpData->rivals();
    for (int i = 1; i <= rivalsShown; ++i) {
        // Panels count from 1 and rivals from 0. With two rivals, item2 shows rivals[1] and item3
        // is hidden.
        const bool isThere = i <= static_cast<int>(rivals.size());
        show(rivalPanel(i), isThere);
        if (!isThere) continue;
        const View row = view(rivalPanel(i));
        const Fighter& rival = rivals[static_cast<size_t>(i - 1)];
        row.icon("icon", rival.portrait());
        row.get("icon_quality").setTint(engine::stage().theme().colors[generalColor(rival.quality())]);
        row.text("tf_name", rival.name);
        row.text("tf_item_rank", phrase("KV_PVP_RANK1", rival.place));
        row.text("tf_item_battle", phrase("KV_PVP_POWER", rival.power));
        row.show("type", PvpData->isEnemy(rival.uid));
        row.onSafeClick("btn_battle", [this, uid = rival.uid] { fightInArena(*this, uid); });
    }
}

// There are three cases. With purchases left, he is asked to pay. With none left but a daily
// allowance below the highest, say 5 of 10, he is led to ChargeWindow, as a higher VIP level would
// allow more. At 10 he is only told so.
void PvpWindow::offerChallenge() {
    constexpr int most = 10;  // what the highest VIP levels may buy in a day
    if (PvpData->purchasesLeft() > 0)
        askToPay(
            *this,
            {"KV_PVP_BUY_COUNT", GameDataArena::buyChallengeCost, VipData->level(), PvpData->purchasesLeft()},
            {Currency::Gem, GameDataArena::buyChallengeCost},
            {.ok = [] { PvpData->buyChallenge(); }, .stands = [] { return PvpData->purchasesLeft() > 0; }});
    else if (ArenaModel::purchasesADay() < most)
        ask({"KV_PVP_BUY_COUNT1"}, {.ok = [] { openWindow("ChargeWindow"); }});
    else
        ask({"KV_PVP_BUY_COUNT2"}, {});
}

const NamedWindow named("PvpWindow", opens<PvpWindow>);

}  // namespace korvalt
