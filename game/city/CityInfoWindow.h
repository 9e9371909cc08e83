#pragma once

#include "state/CityData.h"
#include "state/CityRes.h"
#include "state/ShopData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The state of the city: its resources, its boosts, and all buildings.
class CityInfoWindow : public BaseWindow {
public:
    CityInfoWindow();

private:
    enum Tab { Resources = 1, Boosts, Buildings };

    void initPage(View page, int tab) override;
    void tabChosen(int /*tab*/, int /*subTab*/) override { refresh(); }
    void refresh();
    void showBuilding(ListRow row, const Construction& building);
    void followUpgrade();

    List<ResourceRow> resources_;
    List<ShopData::Offer> boosts_;
    List<Construction> buildings_;
    int followed_ = 0;  // the building that the player has just ordered here
};

}  // namespace korvalt
