/*
 * Shows the player's own work on one tab and the requests of other members on the other. Each page
 * gets its list in initPage(), and refresh() then fills whichever lists exist, both at that moment
 * and after changes in the watched data. Taps go straight to UnionHelpData, and the rows change
 * when its data does. The window closes when the player leaves his alliance, and its named entry
 * shows a message instead of opening for a lord without one.
 */
#include <algorithm>
#include <string>

#include "base/IconsConfig.h"
#include "game/building/Work.h"
#include "state/CityData.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *askButton = "QiuZhuBtn", *helpButton = "BangZhuBtn", *allButton = "AN_QiuZhu";

// The building or technology that a member is working on.
struct Subject {
    std::string name, icon;
};
// Just one of the last two arguments counts: building for the kind City, technology for other
// kinds. Callers can therefore pass both without checking the kind first.
Subject subjectOf(int kind, int technology, Building building) {
    if (kind == pb::SceUnionHelpRequest::City)
        return {titleOf(building), IconsConfig::building(nameOf(building), IconsConfig::Size::Small)};
    const Row row = TechnologyData->row(static_cast<Technology>(technology));
    return {phrase(row.text("Name")), IconsConfig::technology(row.text("Icon"))};
}

void showWorkOf(const ListRow& row, const UnionHelpModel::Work& work) {
    const bool isBuilding = work.kind == pb::SceUnionHelpRequest::City;
    // For a building, work.id is its place in the city, so the type has to be looked up in
    // CityData. For a technology the id is the technology itself.
    const auto [name, icon] = subjectOf(work.kind, work.id, CityData->at(work.id).type);
    row.icon("icon", icon);
    row.text("wenzi", name);
    row.text("levelLabel", levelStep(work.level));
    row.placeBehind("wenzi", "levelLabel");
    showWork(row, isBuilding ? upgradeOf(work.id) : researchOf(static_cast<Technology>(work.id)),
             {.bar = "jindu", .cancel = nullptr});
    row.text(askButton, phrase(UnionHelpData->hasAsked(work) ? "KV_UNION_HELP_ASKED" : "KV_UNION_HELP_ASK"));
    row.enable(askButton, UnionHelpData->canAsk(work));
    // The work is copied into the callback, which runs long after this reference is gone.
    row.onClick(askButton, [work] { UnionHelpData->ask(work); });
}

void showRequest(const ListRow& row, const UnionHelpModel::Request& request) {
    const bool isBuilding = request.type() == pb::SceUnionHelpRequest::City;
    // Unlike the player's own work, a request brings the building type along, as targetid().
    const auto [name, icon] =
        subjectOf(request.type(), request.actionid(), static_cast<Building>(request.targetid()));
    row.icon("icon", icon);
    row.text("name", request.name());
    // A request holds the level before the work, and the text names the one being worked towards:
    // level 9 is shown as level 10.
    row.text("tx_qingqiu",
             phrase(isBuilding ? "KV_UNION_HELP_BUILD" : "KV_UNION_HELP_STUDY", name, request.level() + 1));
    row.text("jindu/shuzi", outOf(request.helpnum(), UnionHelpModel::mostHelps));
    // The cast keeps this from being an integer division, which would give 0 until the last help.
    // With 1 of 5 helps the bar stands at 0.2.
    row.progress("jindu/tianchong", static_cast<double>(request.helpnum()) / UnionHelpModel::mostHelps);
    row.enable(helpButton, UnionHelpData->orders.free());
    row.onClick(helpButton, [request] { UnionHelpData->help(request); });
}

// Members of an alliance help each other here. One page shows the player's own work, for which he can ask for
// help, the other one the requests of other members.
class UnionHelpWindow : public BaseWindow {
public:
    UnionHelpWindow();

private:
    enum Tab { Own = 1, Others };
    using Work = UnionHelpModel::Work;
    using Request = UnionHelpModel::Request;

    void initPage(View page, int tab) override;
    void refresh();
    void showOwn() const;
    void showOthers() const;

    List<Work> works_;
    List<Request> requests_;
};

}  // namespace

UnionHelpWindow::UnionHelpWindow()
    : BaseWindow(WindowTabs{{phrase("KV_UNION_TAB_MYHELP"), phrase("KV_UNION_TAB_OTHERHELP")}},
                 phrase("KV_UNION_TAB_UNIONHELP")) {
    // The city and the technologies are watched as well, since work that starts, ends or speeds up
    // there changes the player's own list.
    watch({*UnionHelpData, UnionData->changed, *CityData, *TechnologyData}, [this] { refresh(); });
    watch(UnionData->left, [this] { close(); });
}

void UnionHelpWindow::initPage(View page, int tab) {
    page.fillWith(tab == Own ? "lianmeng_qiuzhu" : "lianmeng_bangzhu");
    if (tab == Own) {
        works_ = {page.view("shichuang"), "d_huzhu_lianmeng_0"};
        works_.whenEmpty(phrase("KV_UNION_HELP_EMPTY_TIP"), phrase("KV_UNION_HELP_EMPTY_MORE"));
        page.onClick(allButton, [] {
            // A false result means that the requests left today didn't suffice for all the work.
            // Those that were left may have been sent all the same.
            if (!UnionHelpData->askForAll()) AlertMsg->showDialog("help_notenough");
        });
    } else {
        requests_ = {page.view("shichuang"), "d_huzhu_lianmeng_qiuzu"};
        requests_.whenEmpty(phrase("KV_UNION_HELP_NOBODY"), phrase("KV_UNION_HELP_NOBODY_MORE"));
        page.onClick(allButton, [] { UnionHelpData->helpAll(); });
    }
    // Fills the new page at once instead of waiting for the next change in the data.
    refresh();
}

void UnionHelpWindow::refresh() {
    // Data can change before a page has been built. Its list has no panel then and must be
    // skipped.
    if (works_.panel()) showOwn();
    if (requests_.panel()) showOthers();
}

void UnionHelpWindow::showOwn() const {
    // The same list serves the rows and the button. With no work at all, all_of() is true for the
    // empty list, so the button is off then too.
    const auto works = UnionHelpModel::works();
    works_.show(works, showWorkOf);
    page(Own).text("tx_JinRiCiShu", phrase("KV_UNION_HELP_TODAYHELP_NUMBER", UnionData->helpRequestsLeft(),
                                           UnionData->hallRow().integer("HelpAskNum")));
    // The button stays enabled when no request is left today; a tap then tells the player so.
    page(Own).enable(allButton, !std::ranges::all_of(
                                    works, [](const Work& work) { return UnionHelpData->hasAsked(work); }));
}

void UnionHelpWindow::showOthers() const {
    requests_.show(UnionHelpData->others(), showRequest);
    // One order at a time: the button goes grey after a tap until the orders are free again.
    page(Others).enable(allButton, !UnionHelpData->others().empty() && UnionHelpData->orders.free());
}

const NamedWindow named("UnionHelpWindow", [](const WindowTarget& target) -> Dialog& {
    // The caller needs a dialog in either case, so a lord without an alliance gets the message as
    // the result.
    if (!UnionData->isMember()) return AlertMsg->showDialog("KV_UNION_HELP_BEGIN");
    return open<UnionHelpWindow>(target);
});

}  // namespace korvalt
