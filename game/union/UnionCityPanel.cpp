#include "game/union/UnionCityPanel.h"

#include "state/UnionData.h"

namespace korvalt {

UnionCityPanel::UnionCityPanel(const View& page) : View(page) { UnionData->askForCity(); }

}  // namespace korvalt
