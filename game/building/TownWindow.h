#pragma once

#include "game/building/BuildingWindow.h"

namespace korvalt {

// The castle, which also posts the city's defenders.
class TownWindow : public BuildingWindow {
public:
    TownWindow();

private:
    void initPage(View page, int tab) override;
};

}  // namespace korvalt
