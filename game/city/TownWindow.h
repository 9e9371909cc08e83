#pragma once

#include <optional>

#include "game/building/BuildingWindow.h"
#include "game/march/DispatchSoilderWindow.h"

namespace korvalt {

// The castle, which also posts the city's defenders.
class TownWindow : public BuildingWindow {
public:
    TownWindow();

private:
    void initPage(View page, int tab) override;
    bool mayGoBack() override { return tab() == 1 || defence_->closePicker(); }

    std::optional<DispatchSoilderWindow> defence_;
};

}  // namespace korvalt
