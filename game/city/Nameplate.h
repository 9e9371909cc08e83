#pragma once

#include "engine/Handle.h"
#include "state/CityData.h"
#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// What the board says below a building or a field: its level and name, whether it can grow, and how far the
// work on it is.
class Nameplate {
public:
    Nameplate() = default;
    // In the middle of that width, from the lower left corner. Workers hammer at the other place.
    Nameplate(engine::Node& plates, engine::Vec2 place, float width, engine::Vec2 work);

    void show(const Construction& construction, bool locked = false);
    void hide() { view_.root().setVisible(false); }
    Widget& plate() const { return view_.get("plate"); }

private:
    void showWork(const Construction& construction);

    View view_;
    engine::Vec2 work_;
    engine::Handle<Animation> hammer_;
};

}  // namespace korvalt
