#pragma once

#include "engine/Handle.h"
#include "state/CityData.h"
#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// What the board says below a building or a field: its level and name, whether it can be upgraded, and the
// progress of the work on it.
class Nameplate {
public:
    Nameplate() = default;
    // The plate is centred within the width that begins at the first place. The second place is for the
    // hammer that shows work.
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
