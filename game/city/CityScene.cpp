#include "game/city/CityScene.h"

#include <algorithm>
#include <ranges>

#include "base/Language.h"
#include "game/city/Clouds.h"
#include "game/city/LevelUp.h"
#include "state/ResourceData.h"
#include "state/UnionData.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

using enum Building;

// From back to front.
constexpr BuildingSite sites[] = {
    {Pata, "FuBenWindow", {490, 1320}, {160, 160}, 2},
    {MFactory, "MFactoryWindow", {184, 1255}, {160, 230}, 10},
    {Union, "UnionManager", {599, 1244}, {190, 255}, 13},
    {Castle, "TownWindow", {381, 1071}, {225, 237}, 6},
    {Academy, "CollegeWindow", {648, 907}, {190, 190}, 9},
    {Forge, "SmithyWindow", {164, 902}, {160, 140}, 8},
    {Barrack, "CampWindow", {263, 681}, {200, 200}, 7},
    {Barrack2, "Camp2Window", {500, 572}, {200, 200}, 7},
    {Depot, "WarehouseWindow", {46, 505}, {240, 150}, -1},
    {Depot2, "WarehouseWindow", {276, 391}, {240, 150}, -1},
};

constexpr char sceneName[] = "CityScene";

// Of the board; what the picture shows above it is for long screens.
constexpr float height = 1440;

// At first the board's middle is in sight, and its upper edge so far below that of the screen that no button
// of the columns hides a name. The second button on the left may have an arrow beside it and the third one
// another button: on low screens the mint's name stands above these, on all others below them.
constexpr float topOnLowScreens = -115, top = 57, usualHeight = 960;
// The upper edge of the chat, which cuts no name: the board moves down a little until it hides the whole one.
constexpr float chat = 156;

// Only a few buildings move at a time, so that the scene stays calm.
constexpr size_t mostThatStir = 3;
constexpr float stirEvery = 1;

// After a login, taps don't count until the server has told of the city and the player has had this time to
// see it (seconds).
constexpr float settles = 1;

}  // namespace

CityScene::CityScene() : CityMap("map/cityScene.png", height), isTold_(CityData->level(Castle) > 0) {
    setName(sceneName);
    for (const BuildingSite& site : sites) {
        auto& building = content().make<CityBuilding>(site, plates());
        for (Widget* target : {static_cast<Widget*>(&building), &building.plate()})
            onTap(*target, [&building] { building.tap(); });
        buildings_.push_back(&building);
    }
    content().make<Clouds>(content().size());
    lookAtTheMiddle();
    watch(CityData->loaded, [this] {
        refresh(true);
        if (!isTold_) after(settles, [this] { isTold_ = true; });
    });
    watch(CityData->changed, [this] { refresh(false); });
    watch(UnionData->changed, [this] { refresh(false); });  // for the alliance's hall
    watch(CityData->finished, [this](const Construction& risen) { celebrate(risen); });
    watch(ResourceData->grown, [this] { refresh(false); });
    watch(LanguageManager->changed, [this] { refresh(false); });
    everySeen([this] { stir(); }, stirEvery, "stir");
    refresh(true);
    stir();
}

void CityScene::setSize(engine::Size size) {
    const bool isMoved = place() != first_;
    CityMap::setSize(size);
    if (!isMoved) lookAtTheMiddle();
}

void CityScene::lookAtTheMiddle() {
    const engine::Size board = content().size();
    setPlace(within({(size().width - board.width) / 2,
                     size().height - board.height - (size().height < usualHeight ? topOnLowScreens : top)},
                    zoom()));
    for (const CityBuilding* building : buildings_ | std::views::reverse) {
        const engine::Rect name = building->plate().screenFrame();
        if (name.top() > chat && name.y < chat) setPlace(place() - engine::Vec2{0, name.top() - chat});
    }
    first_ = place();
}

CityScene* CityScene::getCityScene() { return (*Layers)[Layer::Bottom].find<CityScene>(sceneName); }

CityBuilding& CityScene::building(Building type) const {
    return **std::ranges::find(buildings_, type,
                               [](CityBuilding* building) { return building->site().type; });
}

void CityScene::refresh(bool atOnce) {
    for (CityBuilding* building : buildings_) building->refresh(atOnce);
}

// The finished buildings nearest to the middle of the screen move.
void CityScene::stir() {
    if (!rests()) return;
    const engine::Vec2 middle{size().width / 2, size().height / 2};
    std::vector<std::pair<float, CityBuilding*>> byDistance;
    for (CityBuilding* building : buildings_)
        if (building->built())
            byDistance.emplace_back((building->screenFrame().centre() - middle).length(), building);
    std::ranges::sort(byDistance);
    for (size_t i = 0; i < byDistance.size(); ++i) byDistance[i].second->stir(i < mostThatStir);
}

void CityScene::celebrate(const Construction& risen) {
    const auto found = std::ranges::find(buildings_, risen.type, [](auto* b) { return b->site().type; });
    if (found != buildings_.end()) showLevelUp(plates(), (*found)->frame().centre(), risen);
}

}  // namespace korvalt
