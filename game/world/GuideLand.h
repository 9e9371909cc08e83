#pragma once

#include <vector>

#include "base/Observer.h"
#include "engine/Widget.h"

namespace korvalt {

// What the guide points at on the world map, by the numbers that it knows.
enum class GuideTarget { OwnCity = 10001, OtherCity, Farm };
inline constexpr Event<GuideTarget> guideTargetTapped{"TownUpgradeSuccess"};

// A piece of land that is the same for everybody, in place of the world map while the guide explains that.
class GuideLand : public engine::Widget {
public:
    GuideLand();

    const char* kind() const override { return "GuideLand"; }

    Widget& getMyCity() const { return item("own"); }
    Widget& getOtherCity() const { return item("other"); }
    Widget& getResourece() const { return item("farm"); }

    void setSize(engine::Size size) override;

private:
    Widget& item(const char* name) const;

    struct Thing {
        engine::Node* node;
        engine::Vec2 place;  // as a part of the screen
    };
    std::vector<Thing> things_;
};

}  // namespace korvalt
