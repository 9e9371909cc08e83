/*
 * Runs the bar with the two coordinate fields and the buttons beside them. The fields follow the
 * tile last visited, or the player's city when the bar appears, and a search first completes them
 * and then moves the map. The world may not exist, so it is checked before each use.
 */
#include "game/world/WorldPanel.h"

#include <algorithm>
#include <string>

#include "base/GameData.h"
#include "base/Strings.h"
#include "game/world/CityWorld.h"
#include "state/BattleData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *column = "x", *row = "y";
constexpr const char *searchButton = "Button_sousuo_Clone", *homeButton = "Button_dingwei_Clone",
                     *marksButton = "Button_dingwei_Clone_Clone_Clone",
                     *levelsBox = "Button_dingwei_Clone_Clone";

}  // namespace

WorldPanel::WorldPanel(View screen) : View(screen.view("Panel_shangbu_shijie")) {
    onClick(searchButton, [this] {
        const Tile tile = complete();
        if (auto* world = CityWorld::getWorld()) world->centreOn(tile);
    });
    onClick(homeButton, [this] {
        if (auto* world = CityWorld::getWorld()) world->centreOn();
    });
    onSafeClick(marksButton, [] { openWindow("CollectWindow"); });
    // With this module on, the box serves as a button for another window, and the levels on the
    // map stay as they are.
    onCheck(levelsBox, [this](bool shown) {
        if (ModuleEnabled::HELPDEFENDSE) {
            check(levelsBox);
            return void(openWindow("HelpDefenseWindow"));
        }
        get(levelsBox).setBright(shown);
        if (auto* world = CityWorld::getWorld()) world->visibleLevel(shown);
    });
    // A click empties the field for typing; complete then fills in what is missing or too large.
    for (const char* field : {column, row}) {
        get(field).onClick([this, field] { text(field, ""); });
        onTyped(field, [this](const std::string&) { complete(); });
    }
    watch(WorldData->visited, [this](Tile tile) { showPlace(tile); });
    // Battle data changes for other reasons too. Comparing with home_ keeps the typed numbers
    // unless the city has really moved.
    watch(BattleData->changed, [this] {
        if (home_ != Tile{Config->mx, Config->my}) showHome();
    });
}

void WorldPanel::show(bool shown) {
    root().setVisible(shown);
    if (!shown) return;
    const CityWorld* world = CityWorld::getWorld();
    const bool levels = !world || world->showsLevels();
    check(levelsBox, levels);
    get(levelsBox).setBright(levels);
    showHome();
}

void WorldPanel::showHome() {
    home_ = {Config->mx, Config->my};
    showPlace(home_);
}

void WorldPanel::showPlace(Tile tile) const {
    text(column, std::to_string(tile.x));
    text(row, std::to_string(tile.y));
}

// Also writes the corrected numbers back into the fields. A number beyond the world becomes size -
// 1; an empty field or one with other signs than digits gets the city's coordinate.
Tile WorldPanel::complete() {
    const auto number = [this](const char* field, int otherwise) {
        const std::string typed = textOf(field);
        const bool counts = !typed.empty() && isDigits(typed);
        const int number = counts ? std::min(std::stoi(typed), WorldModel::size - 1) : otherwise;
        text(field, std::to_string(number));
        return number;
    };
    return {number(column, Config->mx), number(row, Config->my)};
}

}  // namespace korvalt
