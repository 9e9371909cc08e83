/*
 * Lists the hall and the technologies, each under its building number. showBuilding() draws the
 * closed row, and the part that opens below it has a line for each of the four resources, drawn by
 * showGift(). Its buttons only open ContributeWindow, where the gift is made. The data comes from
 * UnionData, which the constructor asks for the city; until that is known, the list is empty.
 */
#include "game/union/UnionCityPanel.h"

#include <numeric>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/union/ContributeWindow.h"
#include "state/CityRes.h"
#include "state/UnionData.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr const char *toggle = "toggleBtn", *giveButton = "JuanXian";
// The numbers behind these names matter: they choose the line in the layout, with Food in
// "cailiao_1" and Wood in "cailiao_2", and the entry in the list of phrases.
constexpr UnionModel::Resource resources[] = {pb::SceUnionContribute::Food, pb::SceUnionContribute::Wood,
                                              pb::SceUnionContribute::Stone, pb::SceUnionContribute::Iron};

struct Look {
    std::string name, icon, description;
};
// The hall isn't a row of AllianceTechnology, so it must be handled before the lookup.
Look lookOf(int building) {
    if (building == UnionModel::hall)
        return {phrase("KV_UNION_BUILD_HALL"), "icon/union/lianmeng_dating.png",
                phrase("KV_UNION_BUILD_JUANXIAN_Hall")};
    const Row technology = DBCManager->get("AllianceTechnology", building);
    return {phrase("KV_UNION_Technology_" + technology.text("TechName")),
            IconsConfig::skill(technology.text("TechIcon")), phrase(technology.text("TechDescribe"))};
}

void showBuilding(const ListRow& row, int building) {
    const Look look = lookOf(building);
    row.icon("icon", look.icon);
    row.text("wenzi_Clone_Clone", look.name);
    const auto [level, done, needed] = UnionData->progressOf(building);
    row.text("levelText", levelText(level));
    // Comes after the name is set, since names differ in length and the level stands behind them.
    row.placeBehind("wenzi_Clone_Clone", "levelText");

    // Nothing needed means that the highest level is reached. Such a building counts as open even
    // if it can't rise, and it must be told apart before the division below. Otherwise the bar is
    // the plain share: 90 of 1000 fills 0.09.
    const bool isComplete = needed == 0, isOpen = isComplete || UnionData->canRise(building);
    row.show("jindu", isOpen);
    row.text("jindu/shuzi", isComplete ? phrase("KV_UNION_BUILD_COMPLETE") : outOf(done, needed));
    row.progress("jindu/tianchong", isComplete ? 1 : static_cast<double>(done) / needed);
    // The hall level that lets the building rise again. Without one above 0 there is nothing to
    // name, so a building that can't rise shows neither the bar nor the lock.
    const int opener = UnionData->openedBy(building);
    row.show("closed", !isOpen && opener > 0);
    row.text("closed/TextArea", phrase("KV_UNION_Technology_prompt", opener));
}

// What one gift of a resource costs and brings.
void showGift(const View& line, UnionModel::Resource resource, int building) {
    const ResourceRow& kind = *cityResOf(resource);
    const Row gift = UnionData->gift(resource);
    line.text("ImageView_22/questText", shortNumber(gift.number("ResourceNum")));
    line.text("ImageView_1/typeText", shortNumber(static_cast<double>(ResourceData->value(kind.resource))));
    line.text("ImageView_44/progressText", "+" + shortNumber(gift.number("ResourceProgress")));
    // Shows just the first reward; ContributeWindow lists up to three.
    line.text("ImageView_55/progressText", "+" + shortNumber(gift.number("RewardNum0")));
    const bool takesMore = UnionData->takesGift(resource);
    // At the day's limit the caption names the resource instead of inviting a gift. The resources
    // count from 1 and the phrases from 0, hence the subtraction.
    line.text(giveButton, takesMore
                              ? phrase("KV_UNION_contribute")
                              : phrase("KV_UNION_CONTRIBUTE_NUM",
                                       phrases("AllianceContributeType")[static_cast<size_t>(resource) - 1]));
    // The player's stock isn't compared here. The button may be enabled for a gift he can't
    // afford, and ContributeWindow then keeps its own button disabled.
    line.enable(giveButton, takesMore && UnionData->canRise(building));
}

}  // namespace

UnionCityPanel::UnionCityPanel(const View& page)
    : buildings_(addItemsPanel(page, "icon/res/Icon_Union.png"), "d_lianmeng_juanxian") {
    // Prepares the opened part with its description and clicks, and returns the function that
    // fills in the changing numbers. That function runs after this one has returned, so it
    // captures by value.
    buildings_.opens(toggle, "lianmeng_gongxian_xiala", [](ListRow part, int building) {
        part.text("promptTextArea", lookOf(building).description);
        const auto lineOf = [part](int resource) { return part.view("cailiao_" + std::to_string(resource)); };
        for (const auto resource : resources)
            lineOf(resource).onSafeClick(giveButton, [=] { open<ContributeWindow>(resource, building); });
        return [=] {
            for (const auto resource : resources) showGift(lineOf(resource), resource, building);
        };
    });
    watch(UnionData->changed, [this] { refresh(); });
    watch(UnionData->cityChanged, [this] { refresh(); });
    watch(UnionData->cityAsked.changed, [this] { refresh(); });
    // Growing resources change numbers but not which buildings there are, so the list isn't built
    // again.
    watch(ResourceData->grown, [this] { buildings_.refresh(); });
    buildings_.tells(UnionData->cityAsked, [] { UnionData->askForCity(); });
    // Shows what is already known before the request for newer data goes out.
    refresh();
    UnionData->askForCity();
}

void UnionCityPanel::refresh() const {
    std::vector<int> buildings;
    if (UnionData->knowsCity()) {
        // One more than the technologies, for the hall. The numbers run on from the hall without a
        // gap: three technologies give hall, hall + 1, hall + 2 and hall + 3. The ids in
        // AllianceTechnology must therefore follow the hall's number.
        buildings.resize(DBCManager->getAll("AllianceTechnology").size() + 1);
        std::iota(buildings.begin(), buildings.end(), UnionModel::hall);
    }
    buildings_.show(buildings, showBuilding);
}

}  // namespace korvalt
