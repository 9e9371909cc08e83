/*
 * Shows two lists of marches: allies on their way to the player's city or in it, and his own
 * armies helping others. Both come from BattleData, and refresh() redraws them together whenever
 * it or its lookout reports a change. The rows share showCity() for the army and two buttons, then
 * each kind adds its own order: put first, or call back.
 */
#include <string>

#include "game/march/ArmyRow.h"
#include "game/march/WarInfoWindow.h"
#include "game/world/CityWorld.h"
#include "state/BattleData.h"
#include "state/ToldGeneral.h"
#include "state/WorldData.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// One button with two meanings: in the first list it moves a helper to the front, in the second it
// calls the player's army back.
constexpr const char* orderButton = "orientBtn";

// The allies who help the player to defend his city, in the order in which they fight, and those whom he
// helps.
class HelpDefenseWindow : public BaseWindow {
public:
    HelpDefenseWindow();

private:
    enum Tab { Helpers = 1, Helped };

    void initPage(View page, int tab) override;
    void refresh();
    void showHelper(const ListRow& row, const March& march);
    void showHelped(const View& row, const March& march);
    // The buttons that the rows of both lists have.
    void showCity(const View& row, const March& march, const WorldTarget& city);

    List<March> helpers_, helped_;
};

}  // namespace

HelpDefenseWindow::HelpDefenseWindow()
    : BaseWindow(WindowTabs{{phrase("KV_MyHelped_defense"), phrase("KV_MyHelp_defense")}},
                 phrase("KV_HELP")) {
    // Watches before it asks, so that no answer can arrive unnoticed.
    watch({*BattleData, BattleData->lookout.changed}, [this] { refresh(); });
    BattleData->askForHelp();
}

void HelpDefenseWindow::initPage(View page, int tab) {
    List<March>& list = tab == Helpers ? helpers_ : helped_;
    list = {addItemsPanel(page, "icon/res/Icon_Union.png"), "xiefang_1"};
    list.whenEmpty(phrase("KV_None_Help_defense"));
    refresh();
}

void HelpDefenseWindow::refresh() {
    helpers_.show(BattleData->alliesHere(),
                  [this](const ListRow& row, const March& march) { showHelper(row, march); });
    helped_.show(BattleData->helpForOthers(),
                 [this](const View& row, const March& march) { showHelped(row, march); });
}

// The city in this row is where the march comes from, as the helper's home is of interest.
// showHelped() takes the march's target instead.
void HelpDefenseWindow::showHelper(const ListRow& row, const March& march) {
    showCity(row, march,
             {.tile = {march.srcx(), march.srcy()},
              .uid = march.srcuid(),
              .name = march.srcname(),
              .level = march.srclevel()});
    row.text("LabelAtlas", std::to_string(row.number));
    row.text(orderButton, phrase("KV_Top_Help"));
    // Row 1 already fights first, so the button works from row 2 on, and not while the lookout is
    // busy.
    row.enable(orderButton, row.number > 1 && BattleData->lookout.free());
    row.onSafeClick(orderButton, [march] { BattleData->putFirst(march); });
}

void HelpDefenseWindow::showHelped(const View& row, const March& march) {
    showCity(row, march,
             {.tile = {march.x(), march.y()},
              .uid = march.uid(),
              .name = march.targetname(),
              .level = march.targetlevel()});
    row.hide("place");
    row.text(orderButton, phrase("KV_Cancel_Help"));
    row.enable(orderButton, BattleData->orders.free(march.id()));
    row.onSafeClick(orderButton, [row, march] {
        // The army may come home while the question is open. The question therefore stands just as
        // long as BattleData still knows a march with this id.
        row.ask({"KV_CancelStatus_Help", march.targetname(), march.x(), march.y()},
                {.ok = [march] { BattleData->callHelpBack(march); },
                 .stands = [id = march.id()] { return BattleData->march(id) != nullptr; }});
    });
}

void HelpDefenseWindow::showCity(const View& row, const March& march, const WorldTarget& city) {
    showArmy(row, {.general = toldGeneral(march),
                   .target = titleOf(city),
                   .order = coordinate(city.tile),
                   .start = march.start(),
                   .reach = march.reach(),
                   .color = "leaf500",
                   .done = phrase("KV_Help_There")});
    // Despite its name, this button scouts nothing: it shows the city on the map, and attackBtn
    // opens the report on the march. The city is captured as a copy because the callers pass a
    // temporary.
    row.onSafeClick("detectBtn", [this, city] {
        if (CityWorld* world = CityWorld::getWorld()) world->visit(city);
        close();
    });
    row.onSafeClick("attackBtn", [march] { WarInfoWindow::show(march); });
}

const NamedWindow named("HelpDefenseWindow", opens<HelpDefenseWindow>);

}  // namespace korvalt
