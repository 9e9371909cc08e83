/*
 * Shows how a battle ended: stars, win or loss, experience, losses and spoils. The constructor
 * fills everything from one ToldBattle, takes out parts that have nothing to tell and only then
 * fits the box to what remains. The line about the wounded keeps following SoilderData after that.
 * The last step announces battleAccounted.
 */
#include "game/battle/BattleAccountWindow.h"

#include <algorithm>

#include "base/Sound.h"
#include "engine/ListView.h"
#include "state/SoilderData.h"
#include "ui/EffectFactory.h"

namespace korvalt {
namespace {

constexpr char confirm[] = "qudingButton";
constexpr int mostStars = 3;
constexpr size_t mostSpoils = 5, spoilRows = 3;
constexpr float betweenStars = 0.2f;

}  // namespace

BattleAccountWindow::BattleAccountWindow(const ToldBattle& battle, std::optional<int> stars)
    : Dialog("sec_zhandou_jiesuan", {.motion = Motion::None, .veil = false}) {
    closeWith(confirm);
    const Row giant = battle.giant();
    // The greater of both counts is taken: 1 passed in and 3 in the battle make 3. Against a giant
    // there are none.
    const int won = giant ? 0 : std::max(stars.value_or(0), battle.stars());
    // A count that was passed in shows the row of stars even if it is 0.
    show("stars", stars || won > 0);
    showStars(won);

    playEffect(battle.won() ? "sound/z22.mp3" : "sound/z23.mp3");
    // A battle against a giant shows the win side however it ended, under the name of the boss.
    show("win", giant || battle.won());
    show("lost", !giant && !battle.won());
    if (giant) text("win/Label", phrase(giant.text("BossName")));
    const std::string& lord = battle.own().player().name();
    if (battle.isOwn()) {
        text("wallTarget", phrase(battle.attacked() ? "KV_BATTLE_GROUND.enemy" : "KV_BATTLE_GROUND.own"));
    } else {
        text("wallTarget", phrase(battle.attacked() ? "KV_BATTLE_SIDE.enemy" : "KV_BATTLE_SIDE.own", lord));
        text("GeneralGot", phrase("KV_BATTLE_GENERAL_GOTTEN.other", lord));
    }
    text("rewardTxt", phrase(battle.won() ? "KV_BATTLE_GOTTEN" : "KV_Lost"));
    text("Exp", "+" + whole(battle.experience()));
    show("levelup", battle.own().general().addedlevel() > 0);
    showLosses(battle);
    showSpoils(battle);
    if (battle.experience() == 0) get("learned").remove();
    fitContents();
    Config->dispather.send(battleAccounted);
}

Widget* BattleAccountWindow::getConfirmButton() const { return find(confirm); }

// The stars come after 0.2, 0.4 and 0.6 seconds; a count above 3 stops at 3.
void BattleAccountWindow::showStars(int count) {
    for (int i = 1; i <= std::min(count, mostStars); ++i)
        root().after(betweenStars * static_cast<float>(i),
                     [this, name = "star" + std::to_string(i) + "_Clone"] {
                         show(name);
                         EffectFactory::zoomIn(get(name));
                     });
}

void BattleAccountWindow::showLosses(const ToldBattle& battle) {
    const auto losses = battle.losses();
    const bool hasLost = std::ranges::any_of(losses, &ToldBattle::Loss::fallen);
    // isOwn also takes in hasLost, so the line needs an own battle in which someone fell. The
    // number covers all the wounded in SoilderData, not just those of this battle.
    const auto tellOfWounded = [this, isOwn = battle.isOwn() && hasLost] {
        std::int64_t wounded = 0;
        for (const auto& [soldier, number] : SoilderData->hurt()) wounded += number;
        show("BattleLost_Clone", isOwn && wounded > 0);
        text("BattleLost_Clone", phrase("KV_BATTLE_WOUNDED", wounded));
    };
    watch(SoilderData->changed, tellOfWounded);
    tellOfWounded();
    int slot = 0;
    for (const auto& loss : losses)
        showLoss(view("bingzhong" + std::to_string(++slot)), loss, "", "bingname", "bingname_Clone");
    // Entries 1 to 3 are the front and 4 to 6 the rear, so losses must hold at least six. A row
    // goes when none of its three has a soldier.
    for (const auto& [row, first] :
         {std::pair("front", losses.begin()), std::pair("rear", losses.begin() + 3)})
        if (std::none_of(first, first + 3, [](const auto& loss) { return bool(loss.soldier); }))
            get(row).remove();
}

void BattleAccountWindow::showSpoils(const ToldBattle& battle) {
    const auto spoils = battle.spoils(mostSpoils);
    show("resourceNTxt", spoils.empty());
    for (size_t i = 0; i < mostSpoils; ++i) {
        const std::string name = "food" + std::to_string(i + 1);
        show(name, i < spoils.size());
        if (i >= spoils.size()) continue;
        icon(name, spoils[i].picture);
        text(name + "/mingcheng", spoils[i].name + " " + spoils[i].amount);
    }
    // Two spoils fit in a row. With 3 of them the second row stays, as 3 is more than 2, and the
    // third goes, as 3 is not more than 4.
    for (size_t row = 2; row <= spoilRows; ++row)
        if (spoils.size() <= 2 * (row - 1)) get("spoils" + std::to_string(row)).remove();
}

// Makes the box as high as its contents.
void BattleAccountWindow::fitContents() {
    // The y of the last child is the room left below it: with 80 left, a box 600 high becomes 520.
    // There must be at least one child, as back() needs one.
    const float below = get<engine::ListView>("contents").content().children().back()->frame().y;
    Widget& box = get("rootpanel");
    box.setSize({box.size().width, box.size().height - below});
}

}  // namespace korvalt
