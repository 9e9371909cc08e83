/*
 * Shows the outer city as a board with the walled city and those plots of a fixed table that the
 * castle's level opens. Changes of the city, the stores and the language all lead to refresh(),
 * which adds the plots that are newly open and has every plot draw itself again. A finished
 * upgrade goes to celebrate() instead. The board owns the plots; plots_ holds plain pointers to
 * them.
 */
#include "game/city/CityResource.h"

#include <algorithm>

#include "base/Language.h"
#include "game/city/Highlight.h"
#include "game/city/LevelUp.h"
#include "state/ResourceData.h"
#include "ui/EffectFactory.h"
#include "ui/Layers.h"
#include "ui/Scenes.h"

namespace korvalt {
namespace {

constexpr char sceneName[] = "CityResource";
constexpr engine::Vec2 start{-580, -50};

constexpr PlotSite sites[] = {
    {201, {645, 878}},  {202, {767, 810}},   {203, {893, 740}},  {204, {1016, 672}}, {205, {769, 948}},
    {206, {891, 880}},  {207, {1016, 811}},  {208, {1140, 743}}, {209, {892, 1024}}, {210, {1015, 955}},
    {211, {1140, 885}}, {212, {1145, 1035}}, {213, {520, 944}},  {214, {390, 1015}}, {215, {642, 1024}},
    {216, {690, 328}},  {217, {816, 402}},   {218, {940, 480}},  {219, {1066, 554}}, {220, {1194, 630}},
    {221, {875, 294}},  {222, {1003, 369}},  {223, {1128, 443}}, {224, {139, 489}},  {225, {263, 420}},
    {226, {395, 350}},  {227, {516, 280}},   {228, {103, 363}},  {229, {230, 294}},  {230, {355, 226}},
    {101, {305, 728}},  {102, {178, 794}},   {103, {430, 800}},  {104, {305, 865}},  {105, {170, 933}},
};

// Counted from the lower left corner of the plot, since celebrate() adds it to position().
constexpr engine::Vec2 levelUpPlace{100, 75};

// The walled city: the upper left corner of its picture, counted like those of the plots, and the part of it
// that can be tapped.
constexpr engine::Vec2 cityCorner{467, 516};
constexpr engine::Rect cityGround{53, 60, 390, 220};
// refresh() takes a plot's corner y as its order, and the largest in the table is 1035.
constexpr int aboveAllPlots = 2000;

class WalledCity : public engine::Widget {
public:
    explicit WalledCity(const engine::Node& board) {
        setName("huichenganniu");
        setAnchor({0, 0});
        auto& picture = make<engine::Sprite>("icon/common/huichenganniu.png");
        picture.setAnchor({0, 0});
        setSize(picture.size());
        setPosition(cityCorner.x, board.size().height - cityCorner.y - size().height);
    }
    engine::Rect area() const override { return cityGround; }
};

}  // namespace

CityResource::CityResource() : CityMap("map/resource.png") {
    setName(sceneName);
    setPlace(start);
    city_ = &content().add(std::make_unique<WalledCity>(content()), aboveAllPlots);
    onTap(*city_, [this] { returnCity(); });
    watch(CityData->changed, [this] { refresh(); });
    watch(CityData->finished, [this](const Construction& risen) { celebrate(risen); });
    watch(ResourceData->grown, [this] { refresh(); });
    watch(LanguageManager->changed, [this] { refresh(); });
    // Makes the plots for what is known already, without waiting for a signal.
    refresh();
}

CityResource* CityResource::getResourceLayer() {
    return (*Layers)[Layer::Bottom].find<CityResource>(sceneName);
}

CityPlot* CityResource::plot(int id) const {
    const auto found = std::ranges::find(plots_, id, &CityPlot::id);
    return found == plots_.end() ? nullptr : *found;
}

void CityResource::lookFor(Building field, int level) {
    const auto rises = [=](const CityPlot* plot) {
        const Construction there = CityData->at(plot->id());
        return there.type == field && there.level < level;
    };
    const auto waits = [=](const CityPlot* plot) {
        return CityData->at(plot->id()).type == Building::None && plot->suits(field);
    };
    // A field that can still rise goes before an empty plot. For farms and level 3, with farms at
    // 3 and 2, it is the second one; with both at 3 it is the first empty plot that suits farms.
    // If there is neither, the view stays as it is.
    auto found = std::ranges::find_if(plots_, rises);
    if (found == plots_.end()) found = std::ranges::find_if(plots_, waits);
    if (found == plots_.end()) return;
    lookAt(**found);
    EffectFactory::zoomIn(**found);
}

void CityResource::refresh() {
    const Row castle = standingRow(Building::Castle, CityData->level(Building::Castle));
    for (const PlotSite& site : sites) {
        // Skipping the plots that exist lets this run any number of times without doubles. A plot
        // once added stays, whatever the castle's level is later.
        if (plot(site.id) || !isOpenPlot(site.id, castle)) continue;
        // Plots in front cover those behind them, in whatever order they were added.
        auto& plot =
            content().add(std::make_unique<CityPlot>(site, plates()), static_cast<int>(site.corner.y));
        // The nameplate lies among the plates and not inside the plot, so it needs a handler of
        // its own.
        for (Widget* target : {static_cast<Widget*>(&plot), &plot.plate()})
            onTap(*target, [&plot] { plot.tap(); });
        plots_.push_back(&plot);
    }
    for (CityPlot* plot : plots_) plot->refresh();
}

void CityResource::celebrate(const Construction& risen) {
    // Without this-> the name would mean the variable being declared, which hides the method even
    // in its own initializer.
    if (const CityPlot* plot = this->plot(risen.id))
        showLevelUp(plates(), plot->position() + levelUpPlace, risen);
}

void CityResource::returnCity() {
    highlight(*city_, [] { goTo(SceneKind::City); });
}

}  // namespace korvalt
