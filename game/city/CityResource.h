#pragma once

#include <vector>

#include "game/city/CityMap.h"
#include "game/city/CityPlot.h"

namespace korvalt {

// The outer city: the plots for farms, sawmills, quarries and mines that the castle's level opens, and the
// walled city between them, which leads back inside.
class CityResource : public CityMap {
public:
    CityResource();

    const char* kind() const override { return "CityResource"; }

    // Null while another scene is shown.
    static CityResource* getResourceLayer();
    // Null while the castle is too low for it.
    CityPlot* plot(int id) const;
    // Shows the player a field of that kind that is below the given level, or else an empty plot for one.
    void lookFor(Building field, int level);
    // What the guide points at.
    Widget& getHomeButton() const { return *city_; }

    // Does the same as a tap on the walled city.
    void returnCity();

private:
    void refresh();
    void celebrate(const Construction& risen);

    std::vector<CityPlot*> plots_;
    Widget* city_;
};

}  // namespace korvalt
