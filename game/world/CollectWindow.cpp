/*
 * Lists the marked places on two pages, resource points and cities, and lets the player act on
 * them. CollectData owns the marks: the window draws them anew whenever it reports a change, and
 * its buttons work on copies of the target. Going there leads through CityWorld::visit(), while
 * scouting and attacking first look at the tile again and use what stands there now.
 */
#include <array>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "game/world/CityWorld.h"
#include "game/world/Raid.h"
#include "state/BattleData.h"
#include "state/CityRes.h"
#include "state/CollectData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

std::string pictureOf(const WorldTarget& target) {
    if (target.isCity())
        return IconsConfig::rankBadge(IconsConfig::rankOfLevel(target.level), IconsConfig::Size::Large);
    const ResourceRow* resource = cityResOf(DBCManager->get("Resource", target.res).integer("Type"));
    return resource ? IconsConfig::resource(resource->icon) : "";
}

// The places that the player has marked on the world map. From here he can go there, scout or attack them.
class CollectWindow : public BaseWindow {
public:
    CollectWindow();

private:
    // Starts at 1 like the tab numbers that initPage() gets, so the index into lists_ is one less:
    // Cities is 2 and uses lists_[1].
    enum Tab { Points = 1, Cities };

    void initPage(View page, int tab) override;
    void refresh();
    void showMark(const View& row, const MarkModel::Mark& mark);

    std::array<List<MarkModel::Mark>, 2> lists_;
};

}  // namespace

CollectWindow::CollectWindow()
    : BaseWindow(WindowTabs{{phrase("KV_World_Resource"), phrase("KV_World_City")}},
                 phrase("KV_Collect_List")) {
    watch(CollectData->changed, [this] { refresh(); });
}

void CollectWindow::initPage(View page, int tab) {
    List<MarkModel::Mark>& list = lists_.at(static_cast<size_t>(tab - 1));
    list = {addItemsPanel(page, "ui/image/signpost.png"), "shoucang_1"};
    list.whenEmpty(phrase("KV_Collect_None"), phrase("KV_Collect_None_More"));
    // The list just assigned has no rows yet. This fills both lists, also the one whose page may
    // not be built yet.
    refresh();
}

void CollectWindow::refresh() {
    const auto fill = [this](const View& row, const MarkModel::Mark& mark) { showMark(row, mark); };
    lists_[Points - 1].show(CollectData->resourcePoints(), fill);
    lists_[Cities - 1].show(CollectData->cities(), fill);
}

void CollectWindow::showMark(const View& row, const MarkModel::Mark& mark) {
    const WorldTarget& target = mark.target;
    row.icon("icon", pictureOf(target));
    row.text("nameTxt", titleOf(target));
    row.text("CoordTxt", mark.enabled ? coordinate(target.tile) : phrase("KV_Collect_Gone"));
    for (const char* button : {"orientBtn", "detectBtn", "attackBtn"}) row.enable(button, mark.enabled);
    // Must come after the loop, which would otherwise switch the attack on again for a place where
    // the player's army is gathering.
    if (BattleData->gatheringAt(target.tile.x, target.tile.y)) row.enable("attackBtn", false);
    // The handlers keep their own copy of the target, since the mark may be gone from the list by
    // the time of a tap.
    row.onClick("closeBtn", [target] { CollectData->remove(target); });
    row.onSafeClick("orientBtn", [this, target] {
        if (CityWorld* world = CityWorld::getWorld()) world->visit(target);
        close();
    });
    row.onSafeClick("detectBtn", [this, target] {
        // The window stays open while the scout is offered. whileOpen() guards the later close()
        // for the case that the player has closed it meanwhile.
        lookAgain(*this, target, [this](const WorldTarget& now, const pb::SseBattleGrid&) {
            offerScout(now, whileOpen([this] { close(); }));
        });
    });
    row.onSafeClick("attackBtn", [this, target] {
        lookAgain(*this, target, [this](const WorldTarget& now, const pb::SseBattleGrid& lord) {
            close();
            raid(now, lord);
        });
    });
}

const NamedWindow named("CollectWindow", opens<CollectWindow>);

}  // namespace korvalt
