/*
 * Lists the enemies on their way to the player and lets him pay gems to learn their soldiers. The
 * constructor asks for the data and watches two signals, each of which runs refresh. This picks
 * the enemies out of all incoming marches and draws a row for each with showEnemy. A paid order
 * goes to BattleData, and its outcome comes back through the same refresh, which then opens the
 * card of the army.
 */
#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "base/Config.h"
#include "game/march/ArmyRow.h"
#include "game/march/WarInfoWindow.h"
#include "state/BattleData.h"
#include "state/ToldGeneral.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* detectButton = "toutBtn";

// Looks the army up in the current list by its key, since the question may stay open while the
// list changes. False once the army is gone or its soldiers are known, so that nobody pays for
// nothing.
bool mayDetect(const std::string& key) {
    return std::ranges::any_of(BattleData->incoming(), [&](const IncomingMarch& march) {
        return keyOf(march) == key && march.detected() != 1;
    });
}

// Otherwise the enemy goes to one of the player's armies that gathers.
bool isToCity(const IncomingMarch& march) { return march.tx() == Config->mx && march.ty() == Config->my; }

void showEnemy(const View& row, const IncomingMarch& march) {
    const bool toCity = isToCity(march);
    showArmy(row, {.general = toldGeneral(march),
                   .target = phrase("KV_LEVEL_OF", march.name(), march.level()),
                   .order = toCity ? phrase("KV_Attacked", march.x(), march.y())
                                   : phrase("KV_Attacked_Army", march.tx(), march.ty()),
                   .start = march.start(),
                   .reach = march.reach(),
                   .color = "rose500"});
    row.hide("myQueue");
    row.onSafeClick("infoBtn", [march] { WarInfoWindow::show(march); });

    const int price = BattleModel::detectionPrice(march);
    row.show(detectButton, march.detected() != 1);
    row.show("known", march.detected() == 1);
    row.enable(detectButton, BattleData->lookout.free());
    showPrice(row.view(detectButton), Price{Currency::Gem, static_cast<double>(price)});
    // Captures by value, as the click comes after this call, when the references to row and march
    // may no longer be valid.
    row.onClick(detectButton, [=] {
        askToPay(row, {"KV_Cast_Gem_ToFind", price}, {Currency::Gem, static_cast<double>(price)},
                 {.ok = [march] { BattleData->detect(march); },
                  .stands = [key = keyOf(march)] { return mayDetect(key); }});
    });
}

// The enemies who are coming to the player. For gems he learns which soldiers they have.
class OperationsInComeWindow : public BaseWindow {
public:
    OperationsInComeWindow();

private:
    void initPage(View page, int tab) override;
    void refresh();

    List<IncomingMarch> enemies_;
};

}  // namespace

OperationsInComeWindow::OperationsInComeWindow()
    : BaseWindow(WindowTabs{{phrase("KV_ENEMIES_COMING")}}, phrase("KV_Report")) {
    watch(BattleData->incomingChanged, [this] { refresh(); });
    watch(BattleData->lookout.changed, [this] { refresh(); });
    BattleData->ask();
}

void OperationsInComeWindow::initPage(View page, int) {
    const View list = page.fillWith("junqingliebiao_2");
    enemies_ = {list.view("ScrollView_xunlian"), "d_junqing"};
    enemies_.leadsBy(detectButton);
    enemies_.whenEmpty(phrase("KV_NO_ENEMY_ATTACK_DESC"));
    // Fills the new page at once with what is known already, instead of leaving it blank until the
    // next change.
    refresh();
}

void OperationsInComeWindow::refresh() {
    std::vector<IncomingMarch> enemies;
    std::ranges::copy_if(BattleData->incoming(), std::back_inserter(enemies), isEnemy);
    text("emQueueTxt", phrase("KV_ENEMY_ARMIES", static_cast<int>(enemies.size())));
    show("txtInfo", !enemies.empty());
    // One enemy on his way to the city is enough for the text about the city. The other text is
    // for the case that they go only to armies outside.
    text("txtInfo",
         phrase(std::ranges::any_of(enemies, isToCity) ? "KV_junqing_EmInfo" : "KV_junqing_EmInfo.army"));
    // Has to come after the lines above, because the list takes the vector over.
    enemies_.show(std::move(enemies), showEnemy);
    // Null unless there is an army whose card should open after scouting.
    if (const IncomingMarch* army = BattleData->spied()) WarInfoWindow::show(*army);
}

const NamedWindow named("OperationsInComeWindow", opens<OperationsInComeWindow>);

}  // namespace korvalt
