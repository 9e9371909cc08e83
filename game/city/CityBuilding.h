#pragma once

#include "engine/Handle.h"
#include "game/city/Nameplate.h"
#include "ui/Animation.h"

namespace korvalt {

// Where a building of the inner city stands, and what a tap on it opens.
struct BuildingSite {
    Building type;
    const char* window;
    engine::Vec2 corner;  // upper left, on the board
    engine::Size size;
    int sound;
};

// A building of the inner city: faded until it is built, under a padlock until the castle is high enough.
class CityBuilding : public engine::Widget {
public:
    CityBuilding(const BuildingSite& site, engine::Node& plates);

    const char* kind() const override { return "CityBuilding"; }
    const BuildingSite& site() const { return site_; }
    bool locked() const { return static_cast<bool>(padlock_); }
    bool built() const { return built_; }

    // Shows the city's present state. A padlock that is no longer needed opens before the player's eyes, or
    // is simply gone if the state is shown at once.
    void refresh(bool atOnce);
    // Lets its smoke and flags move.
    void stir(bool moves);
    // A tap: opens its window, or tells why it can't.
    void tap();
    Widget& plate() const { return plate_.plate(); }

private:
    const BuildingSite& site_;
    Animation& picture_;
    engine::Handle<Animation> padlock_;
    Nameplate plate_;
    bool built_ = false;
    bool stirs_ = false;
};

}  // namespace korvalt
