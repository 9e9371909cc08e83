/*
 * Shows the player's armies on up to four pages: those that are out, the defence, the wounded and
 * the allies on their way. The constructor picks the first page by what BattleData and SoilderData
 * hold, and initPage builds a page when it is needed. Changes in the watched data lead to refresh,
 * which updates the badges and redraws those lists whose pages exist. The rows get their buttons
 * from showOwn and showHelper, which send orders back through BattleData. A timer also redraws the
 * rows, since arrival depends on the clock and not on a message.
 */
#include <algorithm>
#include <functional>
#include <iterator>
#include <optional>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "engine/ImageView.h"
#include "game/army/HealPanel.h"
#include "game/march/ArmyRow.h"
#include "game/march/DispatchSoilderWindow.h"
#include "game/march/WarInfoWindow.h"
#include "state/BattleData.h"
#include "state/SoilderData.h"
#include "state/ToldGeneral.h"
#include "state/VipData.h"
#include "state/bloodWarData.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using States = pb::SseMarch;

constexpr const char *callBackButton = "callBackBtn", *speedUpButton = "speedUpBtn";
constexpr float buttonGap = 8;
constexpr int mostHelpers = 5;

// The order must match the enum Tab, which counts from 1. Help comes last, so the other pages keep
// their numbers when it is switched off.
std::vector<std::string> captions() {
    std::vector<std::string> captions{phrase("KV_MY_ARMY"), phrase("KV_Defend"), phrase("KV_Cure")};
    if (ModuleEnabled::HELPDEFENDSE) captions.push_back(phrase("KV_HELP"));
    return captions;
}

// Whoever comes and is not an enemy counts as help.
std::vector<IncomingMarch> helpOnItsWay() {
    std::vector<IncomingMarch> help;
    std::ranges::remove_copy_if(BattleData->incoming(), std::back_inserter(help), isEnemy);
    return help;
}

// Where an army goes: to the tower, to a lord, to the world's boss or to a resource point.
std::string targetOf(const March& march) {
    // The target number means a row of "WorldBoss" only in these two states. In others it may be a
    // resource point, so row 0 is asked for instead, which is expected not to exist.
    const bool boss =
        march.state() == States::AttackWorldBossForward || march.state() == States::AttackWorldBossBack;
    if (const Row row = DBCManager->get("WorldBoss", boss ? march.targetres() : 0)) return placeName(row);
    if (march.state() == States::AttackTower) return phrase("KV_bloodWar_highTitle_1");
    // A lord's name goes before a resource point, which is tried last. If that has no row either,
    // the text stays empty.
    const WorldTarget place{.name = march.targetname(), .level = march.targetlevel()};
    if (!place.name.empty()) return titleOf(place);
    const Row point = DBCManager->get("Resource", march.targetres());
    return point ? placeName(point) : "";
}

std::string orderOf(const March& march) {
    if (march.state() == States::AttackTower)
        return phrase("KV_bloodWar_tierNumText", bloodWarData->run().currentlevel());
    // The time of arrival itself already counts as done.
    const bool done = march.reach() <= ServerTimeData->serverNowTimeS();
    const bool help = march.state() == States::HelpDefendForward || march.state() == States::HelpDefendBack;
    // The errand is the index, so the entries must stay in the order of the enum Errand: goes,
    // gathers, returns, stays.
    const char* const key[] = {help ? "KV_Help_OnWay" : "KV_Report_Attack_OnTheWay",
                               done ? "KV_ResourceComplete" : "KV_Report_Gather_Res",
                               help ? "KV_Help_BackWay" : "KV_Report_Back_OnTheWay", "KV_Coordinate"};
    return phrase(key[static_cast<int>(errandOf(march.state()))], march.x(), march.y());
}

// Whether the army is still on the same way.
bool stands(const March& march) {
    // The id alone would not do, because an army keeps it when it turns back. A different time of
    // arrival shows that the player was asked about a way that no longer holds.
    const March* now = BattleData->march(march.id());
    return now && now->reach() == march.reach();
}
bool stands(const IncomingMarch& march) {
    return std::ranges::any_of(BattleData->incoming(), [key = keyOf(march)](const IncomingMarch& other) {
        return keyOf(other) == key;
    });
}

// The question gets the price and the name.
template <class AnyMarch>
void offerSpeedUp(const View& row, const AnyMarch& march, const char* question, const std::string& name,
                  std::function<void()> order) {
    // A function and not a number, because the price depends on the march's progress. It is worked
    // out when the row is drawn, again at the click, and again while the question is open.
    const auto price = [march] { return speedUpPrice(march); };
    showPrice(row.view(speedUpButton), Price{Currency::Gem, static_cast<double>(price())});
    row.onClick(speedUpButton, [=] {
        // When nothing is left to pay, the order goes out at once without a question.
        if (price() <= 0) return order();
        askForGems(row, {question, price, name}, price,
                   {.ok = order, .stands = [=] { return price() > 0 && stands(march); }});
    });
}

void showOwn(const View& row, const March& march) {
    const Errand errand = errandOf(march.state());
    showArmy(row, {.general = toldGeneral(march),
                   .target = targetOf(march),
                   .order = orderOf(march),
                   .start = march.start(),
                   .reach = march.reach(),
                   .color = errand == Errand::Gathers   ? "brass500"
                            : errand == Errand::Returns ? "leaf500"
                                                        : "sky500",
                   // In the tower, the server tells each step when it begins.
                   .done = errand == Errand::Gathers ? "100%"
                           : errand == Errand::Stays ? phrase("KV_Loading")
                                                     : ""});
    // Asks for this army alone, so an order still waiting for one army leaves the buttons of the
    // others usable.
    const bool free = BattleData->orders.free(march.id());
    row.hide("enemyQueue");
    // An army on its way out has both buttons, and one that gathers only the first. One that
    // returns shows the first in grey beside the second, and one that stays has neither.
    row.show(callBackButton, errand != Errand::Stays);
    row.enable(callBackButton, free && errand != Errand::Returns);
    row.show(speedUpButton, errand == Errand::Goes || errand == Errand::Returns);
    row.enable(speedUpButton, free);
    // If this button is the only one, it takes up the width of both.
    const engine::Rect beside = row.get(speedUpButton).frame();
    // The size is set in either case, so a row that showed another army before gets the right one.
    // If the other button began at 100 and were 80 wide, this one would be 180 wide alone and 100
    // - 8 = 92 beside it.
    row.get(callBackButton)
        .setSize({errand == Errand::Gathers ? beside.right() : beside.x - buttonGap, beside.height});
    row.onSafeClick("infoBtn", [march] { WarInfoWindow::show(march); });
    row.onSafeClick(callBackButton, [march] { callBack(march); });
    offerSpeedUp(row, march, "KV_Cast_Gem_ToMarchSpeed", march.targetname(),
                 [id = march.id()] { BattleData->speedUp(id); });
}

// Uses the same row layout as the player's own armies, so the parts that don't fit an ally are
// hidden. His army can be sped up but not called back.
void showHelper(const View& row, const IncomingMarch& march) {
    showArmy(row, {.general = toldGeneral(march),
                   .target = phrase("KV_LEVEL_OF", march.name(), march.level()),
                   .order = phrase("KV_Help_From", march.x(), march.y()),
                   .start = march.start(),
                   .reach = march.reach(),
                   .color = "leaf500"});
    row.hide("enemyQueue");
    row.hide(callBackButton);
    // Orders about incoming armies go through the lookout and not through the orders of single
    // armies, so one that is pending disables this button in each helper's row.
    row.enable(speedUpButton, BattleData->lookout.free());
    row.onSafeClick("infoBtn", [march] { WarInfoWindow::show(march); });
    offerSpeedUp(row, march, "KV_HelpDefendse_speedup", march.name(),
                 [march] { BattleData->speedUpHelp(march); });
}

// The player's armies: those that are out, the defence of his city, the wounded, and the allies who come to
// help him. It opens on a page where there is something to see.
class OperationsWindow : public BaseWindow {
public:
    OperationsWindow();

private:
    // Counts from 1 like the tabs of the window, in the order of captions().
    enum Tab { Armies = 1, Defence, Heal, Help };
    static Tab tabThatMatters();

    void initPage(View page, int tab) override;
    // On the page of the defence, an open picker is closed first. The page must have been built by
    // then, since defence_ is used without a check.
    bool mayGoBack() override { return tab() != Defence || defence_->closePicker(); }

    void refresh();
    void showArmies();
    void showHelp();

    // Empty until initPage has built the page, which is how refresh knows what it can draw.
    View armiesPage_, helpPage_;
    List<March> armies_;
    List<IncomingMarch> help_;
    std::optional<DispatchSoilderWindow> defence_;
    std::optional<HealPanel> healing_;
};

}  // namespace

OperationsWindow::OperationsWindow()
    : BaseWindow(WindowTabs{.captions = captions(), .first = tabThatMatters()}, phrase("KV_Report")) {
    get<engine::ImageView>("CheckBox_1/numBg").setSkin("badge_blue");
    watch({*BattleData, BattleData->incomingChanged, BattleData->lookout.changed, SoilderData->changed,
           VipData->changed, bloodWarData->changed},
          [this] { refresh(); });
    // Refreshes every second, so that an army that has arrived or has gathered everything says so.
    root().everySeen(
        [this] {
            armies_.refresh();
            help_.refresh();
        },
        1);
    // Sets the badges for all tabs, also for those whose pages haven't been opened yet.
    refresh();
    BattleData->ask();
}

// Help on its way matters most, then armies that are out, then the wounded. If there is nothing of
// these, the defence opens.
OperationsWindow::Tab OperationsWindow::tabThatMatters() {
    if (ModuleEnabled::HELPDEFENDSE && !helpOnItsWay().empty()) return Help;
    // The defence is itself one of the marches and must not count as an army that is out. With a
    // defence and one march the page is skipped; with two marches, one is really out.
    if (BattleData->marches().size() > (BattleData->defence() ? 1 : 0)) return Armies;
    return SoilderData->hurt().empty() ? Defence : Heal;
}

void OperationsWindow::initPage(View page, int tab) {
    // These two pages are objects that draw themselves, so they need neither a list nor the
    // refresh below.
    if (tab == Defence) return void(defence_.emplace(page));
    if (tab == Heal) return void(healing_.emplace(page));
    // A reference to the member, so that the assignment below also tells refresh that the page now
    // exists.
    View& list = tab == Armies ? armiesPage_ : helpPage_;
    list = page.fillWith("junqingliebiao_1");
    list.text("txtInfo", phrase(tab == Armies ? "KV_junqing_MyInfo" : "KV_junqing_HelpInfo"));
    if (tab == Armies) {
        armies_ = {list.view("ScrollView_xunlian"), "d_junqing"};
    } else {
        help_ = {list.view("ScrollView_xunlian"), "d_junqing"};
        help_.whenEmpty(phrase("KV_None_Help_defense"));
    }
    refresh();
}

void OperationsWindow::refresh() {
    setTabTip(Armies, BattleData->gathered());
    setTabTip(Heal, static_cast<int>(SoilderData->hurt().size()));
    setTabTip(Help, static_cast<int>(helpOnItsWay().size()));
    if (armiesPage_) showArmies();
    if (helpPage_) showHelp();
}

void OperationsWindow::showArmies() {
    std::vector<March> armies;
    int helping = 0;
    for (const auto& [id, march] : BattleData->marches()) {
        // Armies on guard at an ally's city are only counted here and appear as a number above the
        // list. They have no row, and neither has the city's own defence.
        helping += march.state() == States::HelpDefend;
        if (march.state() != States::HelpDefend && march.state() != States::SceneLevel &&
            march.state() != States::Defend)
            armies.push_back(march);
    }
    // The usage counts armies that have no row here, so it can be above 0 while the list is empty.
    const VipModel::Usage usage = VipData->queue(Queue::March);
    armiesPage_.text("myQueueTxt", phrase("KV_ARMIES_OUT", usage.used, usage.limit));
    armiesPage_.text("defendTxt", helping > 0 ? phrase("KV_HelpDefendse_num", helping) : "");
    if (usage.used > 0)
        armies_.whenEmpty("");  // all armies that are out are helping allies
    else
        armies_.whenEmpty(phrase("KV_NO_BATTLE_DESC"), phrase("KV_NO_BATTLE_MORE"));
    armies_.show(std::move(armies), showOwn);
}

void OperationsWindow::showHelp() {
    auto help = helpOnItsWay();
    // The number is read before the list takes the vector over in the next line.
    helpPage_.text("myQueueTxt", phrase("KV_HELP_COMING", static_cast<int>(help.size()), mostHelpers));
    help_.show(std::move(help), showHelper);
}

// Makes the window available under its name, so that other code can open it without knowing the
// class.
const NamedWindow named("OperationsWindow", opens<OperationsWindow>);

}  // namespace korvalt
