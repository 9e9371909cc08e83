#pragma once

#include <vector>

#include "game/city/CityBuilding.h"
#include "game/city/CityMap.h"

namespace korvalt {

// The inner city: ten buildings, shown as CityData has them.
class CityScene : public CityMap {
public:
    CityScene();

    const char* kind() const override { return "CityScene"; }

    // Null while another scene is shown.
    static CityScene* getCityScene();
    CityBuilding& building(Building type) const;
    bool takesTaps() const override { return isTold_ && CityMap::takesTaps(); }
    void setSize(engine::Size size) override;

private:
    // Shows what a player sees at first.
    void lookAtTheMiddle();
    void refresh(bool atOnce);
    void stir();
    void celebrate(const Construction& risen);

    std::vector<CityBuilding*> buildings_;
    engine::Vec2 first_;  // where the board lay at first
    bool isTold_;
};

}  // namespace korvalt
