#pragma once

#include "engine/Sprite.h"
#include "game/city/Nameplate.h"

namespace korvalt {

// Where a field can stand outside the walls. Plots with ids from 101 on are for farms, which are shown faded
// until they are built. Those with ids from 201 on are for the other fields.
struct PlotSite {
    int id;
    engine::Vec2 corner;  // upper left, counted from the upper left corner of the board
};

// A plot, with the field that stands on it.
class CityPlot : public engine::Widget {
public:
    CityPlot(const PlotSite& site, engine::Node& plates);

    const char* kind() const override { return "CityPlot"; }
    int id() const { return id_; }
    // Whether such a field can be built there.
    bool suits(Building field) const;

    // Shows the city's present state.
    void refresh();
    // A tap: opens the window of the field, or the list of what can be built.
    void tap();
    // The nameplate. A tap on it means this field, even where it covers another one.
    Widget& plate() const { return plate_.plate(); }

    engine::Rect area() const override;

private:
    const int id_;
    engine::Sprite& picture_;
    Nameplate plate_;
};

}  // namespace korvalt
