#pragma once

#include <vector>

#include "base/Observer.h"
#include "engine/Widget.h"

namespace korvalt {

// What the guide points at on the world map, by the numbers that it knows.
enum class GuideTarget { OwnCity = 10001, OtherCity, Farm };
inline constexpr Event<GuideTarget> guideTargetTapped{"TownUpgradeSuccess"};

// The steward's drawing of the world, in place of the map while the guide explains that. Only the player's
// own city is as it is.
class GuideLand : public engine::Widget {
public:
    GuideLand();

    const char* kind() const override { return "GuideLand"; }

    Widget& getMyCity() const { return item("own"); }
    Widget& getOtherCity() const { return item("other"); }
    Widget& getFarm() const { return item("farm"); }

    void setSize(engine::Size size) override;

private:
    Widget& item(const char* name) const;

    engine::Node* paper_;
    struct Thing {
        engine::Node* node;
        engine::Vec2 place;  // as a part of the screen
    };
    std::vector<Thing> things_;
};

}  // namespace korvalt
