#pragma once

#include <vector>

#include "base/Observer.h"
#include "engine/Widget.h"

namespace korvalt {

// The things on the world map at which the guide points, with their fixed numbers.
enum class GuideTarget { OwnCity = 10001, OtherCity, Farm };
inline constexpr Event<GuideTarget> guideTargetTapped{"TownUpgradeSuccess"};

// A drawing of the world, which replaces the map while the guide explains it. Only the player's own city
// shows real data.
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
