/*
 * Draws one plot of the outer city from what CityData holds under its id, and answers taps on it.
 * The constructor only lays out the picture and the nameplate; refresh() fills both and has to run
 * again whenever the city changes. tap() reads CityData afresh, so it doesn't depend on what was
 * drawn last.
 */
#include "game/city/CityPlot.h"

#include <string>

#include "base/Sound.h"
#include "game/city/Highlight.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr engine::Size pictureSize{230, 175};
constexpr engine::Rect ground{53, 35, 120, 100};  // with the sign on it
constexpr engine::Vec2 platePlace{33, 10}, workPlace{165, 35};
constexpr float plateWidth = 160;
constexpr int faded = 153;

bool isForFarms(int plot) { return plot < 200; }

int soundOf(Building field) {
    switch (field) {
        case Building::Farm:
            return 14;
        case Building::Sawmill:
            return 16;
        case Building::Quarry:
            return 18;
        default:
            return 15;
    }
}

}  // namespace

CityPlot::CityPlot(const PlotSite& site, engine::Node& plates)
    : id_(site.id), picture_(make<engine::Sprite>()) {
    setName("plot_" + std::to_string(id_));
    setAnchor({0, 0});
    setSize(pictureSize);
    // Sites count y downwards to the upper edge, nodes count it upwards to the lower one, so the
    // picture's height goes off as well: a corner at y 878 ends up at the board's height less
    // 1053.
    setPosition(site.corner.x, plates.size().height - site.corner.y - pictureSize.height);
    picture_.setAnchor({0, 0});
    plate_ = Nameplate(plates, position() + platePlace, plateWidth, position() + workPlace);
}

bool CityPlot::suits(Building field) const { return isForFarms(id_) == (field == Building::Farm); }

void CityPlot::refresh() {
    Construction field = CityData->at(id_);
    const bool empty = field.type == Building::None;
    // Only this copy becomes a farm. CityData still has None there, so tap() opens the list for
    // such a plot.
    if (empty && isForFarms(id_)) field.type = Building::Farm;
    const bool waits = field.type == Building::None;
    picture_.setPicture("map/" + (waits ? "Wait" : std::string(nameOf(field.type))) + ".png");
    picture_.setOpacity(isForFarms(id_) && field.level == 0 ? faded : 255);
    if (waits)
        plate_.hide();
    else
        plate_.show(field);
}

void CityPlot::tap() {
    const Building field = CityData->at(id_).type;
    if (field == Building::None)
        playEffect();
    else
        playEffect("sound/" + std::to_string(soundOf(field)) + ".mp3");
    highlight(picture_,
              [id = id_, window = field == Building::None ? "ResourceListWindow" : "ResourceWindow"] {
                  openWindow(window, {.building = id});
              });
}

engine::Rect CityPlot::area() const { return ground; }

}  // namespace korvalt
