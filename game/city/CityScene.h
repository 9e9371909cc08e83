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

private:
    void refresh(bool atOnce);
    void stir();
    void celebrate(const Construction& risen);

    std::vector<CityBuilding*> buildings_;
    bool isTold_;
};

}  // namespace korvalt
